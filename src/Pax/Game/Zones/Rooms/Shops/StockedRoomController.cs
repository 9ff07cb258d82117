using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>A place that keeps one kind of goods and has more brought when some are gone.</summary>
public abstract class StockedRoomController(PaxZoneModel model) : BaseRoomController(model), IDeliveryAssignmentRequester
{
    public bool CanRequestDocuments => true;
    public float TimeWaiting { get; private set; }
    public string Id => model.id;
    public SceneObject? Transform => View?.Object;

    public int StoredAmount => Storage.GetTotalStoredElementsOfType(DocumentId);

    public Dictionary<string, int> GetNeededDocuments() =>
        StoredAmount < Storage.Capacity ? new() { [DocumentId] = Storage.Capacity - StoredAmount } : [];

    /// <summary>Empty shelves are served before half-empty ones.</summary>
    public override void Tick(float deltaTime)
    {
        base.Tick(deltaTime);
        TimeWaiting = Storage.IsFull ? 0 : TimeWaiting + deltaTime * (Storage.IsEmpty ? 1 : 0.5f);
    }
}

/// <summary>Where the shop sells one of its goods.</summary>
public sealed class ShopStandZoneController(PaxZoneModel model) : StockedRoomController(model);
