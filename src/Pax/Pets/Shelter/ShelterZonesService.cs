using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>Baskets, and areas where guests are looked after.</summary>
public sealed class ShelterZonesService(IZonesSystem zones, World world) : IShelterZonesService
{
    [Inject] private readonly ShelterService _shelter = null!;

    /// <summary>Each basket has room for one.</summary>
    public bool TryFindEmptyHomeForPetType(ePetType type, out ZoneController? home) =>
        TryFindEmptyHomeForPetType(type, _shelter.ShelterPets.Select(pet => pet.PetModel.HomeZoneId), out home);

    internal bool TryFindEmptyHomeForPetType(ePetType type, IEnumerable<string> taken, out ZoneController? home)
    {
        var ids = taken.ToHashSet();
        home = zones.FindFirst<ZoneController>(zone => IsBasketFor(type, zone) && !ids.Contains(zone.model.id));
        if (home is null) world.Log.Warning($"Could not find any suitable free zone for pettype {type}");
        return home is not null;
    }

    internal bool IsBasket(string zoneId, ePetType type) => zones.Find(zoneId) is { } zone && IsBasketFor(type, zone);

    public int CountBaskets(ePetType type) => zones.Find<ZoneController>(zone => IsBasketFor(type, zone)).Count;

    /// <summary>False for whoever is busy or in trouble, and when the area is full.</summary>
    public bool SendToProcessZone(ShelterPetController pet, string zoneId) => pet.ProcessInZone(zoneId);
    void IShelterZonesService.SendToProcessZone(IShelterPet pet, string zoneId) =>
        SendToProcessZone((ShelterPetController)pet, zoneId);

    public void RemoveFromProcessZone(ShelterPetController pet) => pet.AbortProcessInZone();

    /// <summary>Whoever has that place.</summary>
    public ShelterPetController? FindPetWithAssociatedZone(PaxZoneController zone, ISlotView clickedSlot) =>
        zone.Slots.FindSlot(clickedSlot) is { IsFree: false } slot ? _shelter.FindPetByID(slot.PersonId) : null;

    /// <summary>There is a place for one more. Whoever is still on the way has one too.</summary>
    public bool CanBeSentToProcessZone(string zoneId)
    {
        if (zones.Find(zoneId) is not ShelterAreaZoneController area)
        {
            world.Log.Error("area should be of type ShelterArea");
            return false;
        }
        var places = area.GetActiveChairsCount;
        for (var i = 0; i < _shelter.ShelterPets.Count; i++)
            if (_shelter.ShelterPets[i].Process.ProcessZoneId == zoneId) places--;
        return places > 0;
    }

    private static bool IsBasketFor(ePetType type, ZoneController zone) => zone.IsBuilt && zone.model.template.zoneType == type switch
    {
        ePetType.CAT => nameof(ePetType.CAT), ePetType.DOG => nameof(ePetType.DOG), _ => null,
    };
}
