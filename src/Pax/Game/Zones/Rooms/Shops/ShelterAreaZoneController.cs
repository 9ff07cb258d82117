using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>A guest of the house who waits in an area for one portion of what it gives.</summary>
public interface IGuestInCare
{
    SceneObject? Place { get; }
    void OnMaterialsDelivered();
}

/// <summary>Knows the guests of the house.</summary>
public interface IShelterService
{
    IReadOnlyList<IGuestInCare> FindWaiting(string zoneId);
    bool IsStillHere(IGuestInCare guest);
}

/// <summary>Where guests are fed, washed or played with, a portion for each.</summary>
public sealed class ShelterAreaZoneController(PaxZoneModel model) : StockedRoomController(model)
{
    [Inject(Optional = true)] private readonly IShelterService? _shelter = null;
    private bool _isDelivering;

    public override void Tick(float deltaTime)
    {
        base.Tick(deltaTime);
        if (!_isDelivering && StoredAmount > 0 && _shelter?.FindWaiting(Id) is { Count: > 0 } guests) DeliverItems(guests);
    }

    /// <summary>
    /// In the order in which they wait, as far as it goes. The portion is taken at once and reaches its guest at the end of its
    /// flight; the next ones are served after the last has arrived.
    /// </summary>
    private void DeliverItems(IReadOnlyList<IGuestInCare> guests)
    {
        _isDelivering = true;
        var waiting = new Queue<IGuestInCare>(guests.Take(StoredAmount));
        Storage.TryRemoveElement(DocumentId, waiting.Count);
        GoOn();

        void GoOn()
        {
            if (!waiting.TryDequeue(out var guest))
            {
                _isDelivering = false;
                return;
            }
            StorageBubbles.DeliverDocumentsSequence(DocumentId, guest.Place?.Position ?? default, DefaultBubble, () =>
            {
                if (_shelter!.IsStillHere(guest)) guest.OnMaterialsDelivered();
                GoOn();
            });
        }
    }
}
