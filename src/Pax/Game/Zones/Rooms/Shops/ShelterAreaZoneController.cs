using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>A guest of the house.</summary>
public interface IShelterPet
{
    /// <summary>At home, and neither in trouble nor being looked after.</summary>
    bool IsFree { get; }

    /// <summary>The area that looks after him now, or that he waits in.</summary>
    string? ProcessZoneId { get; }

    /// <summary>He is in his place there, and the area has yet to give him something.</summary>
    bool IsWaitingElements { get; }
    SceneObject? Place { get; }

    bool HasRequirement(string supply);
    void OnMaterialsDelivered();
}

/// <summary>Knows the guests of the house.</summary>
public interface IShelterService { IReadOnlyList<IShelterPet> ShelterPets { get; } }

public interface IShelterZonesService
{
    /// <summary>An area that is full refuses.</summary>
    void SendToProcessZone(IShelterPet pet, string zoneId);
}

/// <summary>Where guests are fed, washed or played with, a portion for each.</summary>
public sealed class ShelterAreaZoneController(PaxZoneModel model) : StockedRoomController(model)
{
    private readonly Queue<IShelterPet> _served = [];

    [Inject] private readonly IShelterService _shelterService = null!;
    private bool _sendAnimation;

    /// <summary>A guest waits here for what there is none of.</summary>
    public bool HasNothingForGuest
    {
        get
        {
            if (StoredAmount > 0) return false;
            var pets = _shelterService.ShelterPets;
            for (var i = 0; i < pets.Count; i++)
                if (IsWaitingHere(pets[i])) return true;
            return false;
        }
    }

    public override void Tick(float deltaTime)
    {
        base.Tick(deltaTime);
        if (_sendAnimation || StoredAmount == 0) return;
        var pets = _shelterService.ShelterPets;
        for (var i = 0; i < pets.Count && _served.Count < StoredAmount; i++)
            if (IsWaitingHere(pets[i])) _served.Enqueue(pets[i]);
        if (_served.Count == 0) return;
        // The portions are taken at once, and each reaches its guest at the end of its flight.
        _sendAnimation = true;
        Storage.TryRemoveElement(DocumentId, _served.Count);
        DeliverNext();
    }

    private bool IsWaitingHere(IShelterPet pet) => pet.IsWaitingElements && pet.ProcessZoneId == Id;

    /// <summary>One after the other; only then may others be served.</summary>
    private void DeliverNext()
    {
        if (!_served.TryDequeue(out var pet)) _sendAnimation = false;
        else StorageBubbles.DeliverDocumentsSequence(DocumentId, pet.Place?.Position ?? default, DefaultBubble, () =>
        {
            // It may have left meanwhile, or waits elsewhere for something else.
            try { if (_shelterService.ShelterPets.Contains(pet) && IsWaitingHere(pet)) pet.OnMaterialsDelivered(); }
            finally { DeliverNext(); }
        });
    }
}
