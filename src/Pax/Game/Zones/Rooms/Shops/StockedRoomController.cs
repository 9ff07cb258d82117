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

    public override Dictionary<string, StorageElementData> GetElementsToDisplay() => GetStockToDisplay();
    public override void OnCapacityChanged() => CheckDocumentsRequiredView();

    /// <summary>
    /// Couriers go to whoever waits longest, so time runs at half speed while something is left: empty shelves come first.
    /// </summary>
    public override void Tick(float deltaTime)
    {
        base.Tick(deltaTime);
        TimeWaiting = Storage.IsFull ? 0 : TimeWaiting + deltaTime * (Storage.IsEmpty ? 1 : 0.5f);
    }

    protected override void OnStockChanged()
    {
        base.OnStockChanged();
        CheckDocumentsRequiredView();
    }

    protected override void RefreshZoneLogicInternal()
    {
        base.RefreshZoneLogicInternal();
        CheckDocumentsRequiredView();
    }

    /// <summary>While there is nothing left, its sign sways.</summary>
    private void CheckDocumentsRequiredView()
    {
        if (!IsBuilt) return;
        StorageBubbles.SetAnimateIdle(Storage.IsEmpty, DefaultBubble);
        StorageBubbles.Refresh();
    }
}

/// <summary>Where the shop sells one of its goods.</summary>
public sealed class ShopStandZoneController(PaxZoneModel model) : StockedRoomController(model);
