using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>What the player could do this very moment: it is there, it can be paid, and somebody is free to do it.</summary>
public sealed class NextSteps(
    IZonesSystem zones, UIZonesAdapter rooms, UIImprovementsAdapter furniture, IBuildersService builders,
    InvestigationSystem research, TreatmentsService cases)
{
    [Inject] private readonly RescueUIAdapter _strays = null!;
    [Inject] private readonly ShelterService _shelter = null!;
    [Inject] private readonly ShelterZonesService _care = null!;
    [Inject] private readonly AdoptionSystem _adoption = null!;
    [Inject] private readonly LawyerDraftSystem _draft = null!;
    [Inject] private readonly LawyersSystem _lawyers = null!;
    [Inject] private readonly ICurrencyService _currencies = null!;

    /// <summary>There is a candidate for whom an empty desk waits.</summary>
    public bool CanHire => _lawyers.CanHireMoreLawyers
        && _draft.DraftCandidates.Any(one => !one.OfferReceived && _lawyers.FindDeskFor(one.candidate) is not null);

    /// <summary>A desk for a lawyer who is hired already, and still has none.</summary>
    public OfficeRoomController? FindDeskForStaff() =>
        _lawyers.HiredLawyers.FirstOrDefault(static one => one.Office is null) is { } idle ? _lawyers.FindDeskFor(idle) : null;

    /// <summary>The van can be sent for a stray, or one that it has brought can be let in: a basket is free.</summary>
    public bool CanHelpStray => FindStray() is not null;
    public HomelessPetModel? FindStray() => _strays.FindWhoCanMoveIn();

    /// <summary>The cheapest that can be paid.</summary>
    public InvestigationController? FindResearch() =>
        research.AreFreeInvestigators ? research.Investigations.Where(research.CanBeInvestigated).MinBy(research.GetUnlockCost) : null;

    /// <summary>It is full, and can still grow.</summary>
    public bool NeedsLargerVault => _currencies.MoneyController.IsFull && Vault is { IsComplete: false };
    public bool CanFurnishVault => Vault is { Improvements.Progress: < 1 };
    private BaseRoomController? Vault => zones.Find(PaxZonesConstants.VAULT_ID) as BaseRoomController;

    /// <summary>Of those whose furniture brings stars, the one in which the next step costs least.</summary>
    public BaseRoomController? FindRoomForStars() => zones.All<BaseRoomController>()
        .Where(room => room.IsBuilt && room.Improvements.GetProgressPrizes().Length > 0 && CanImprove(room))
        .MinBy(room => Math.Min(furniture.FindCheapest(room), room.CanBeUpgraded ? room.NextCost : double.PositiveInfinity));

    /// <summary>The cheapest piece for that room, if it can be paid; else nothing.</summary>
    public string FindFurniture(string zoneId) => zones.Find(zoneId) is BaseRoomController { IsBuilt: true } room
        && furniture.FindCheapestPiece(room) is var piece && furniture.CanAffordPrice(piece.Price) ? piece.Element : "";

    public BaseRoomController? FindNextOffice() => rooms.GetCategoryZonesOrdered("OFFICES").Find(room => !room.IsBuilt && CanImprove(room));

    public bool CanResearchThis(string id) =>
        research.AreFreeInvestigators && research.Find(id) is { } investigation && research.CanBeInvestigated(investigation);

    /// <summary>It can be built, raised or furnished, or a guest can be looked after there.</summary>
    public bool CanDoSomethingIn(string zoneId) =>
        zones.Find(zoneId) is PaxZoneController zone && (CanImprove(zone) || FindGuestsToServe(zone).Any());

    /// <summary>Some cases of today take that paper.</summary>
    public bool IsPaperNeeded(string document) => cases.MayNeed(document);

    /// <summary>Guests at home who want what there is in the garden, or in that part of it.</summary>
    public IEnumerable<ShelterPetController> FindGuestsToServe(PaxZoneController? where = null) => zones.All<ShelterAreaZoneController>()
        .Where(area => area is { IsBuilt: true, StoredAmount: > 0 } && (where ?? area) == area && _care.CanBeSentToProcessZone(area.Id))
        .SelectMany(area => _shelter.ShelterPets.Where(guest => IsWaitingFor(guest, area.DocumentId)));

    private static bool IsWaitingFor(IShelterPet guest, string supply) => guest.IsFree && guest.HasRequirement(supply);

    /// <param name="kind">As counters call it: "DOG", "PUG", or nothing for any.</param>
    public bool CanFindFamily(string kind) => _adoption.Families.Count > 0
        && FindGuests(kind).Any(static guest => guest.PetModel is { State: eShelterPetState.IN_SHELTER, Level: > 0 });

    public bool HasGuest(string kind) => FindGuests(kind).Any();
    public bool HasStray(string kind) => _strays.GetRescuablePets().Exists(stray => _strays.IsKnownAs(kind, stray));

    private IEnumerable<ShelterPetController> FindGuests(string kind) => _shelter.ShelterPets
        .Where(guest => kind == "" || kind == $"{guest.PetModel.Type}" || kind == $"{guest.PetModel.Breed}");

    private bool CanImprove(PaxZoneController zone)
    {
        if (zone.Build.IsBuilding) return false;
        if (!zone.IsBuilt) return zone is { IsForSale: true, CanBuild: true, HasEnoughCurrencyToBuild: true } && builders.HasTeamFor(zone);
        return zone.CanBeUpgraded && builders.HasTeamFor(zone)
            || zone is BaseRoomController room && furniture.CanAffordPrice(furniture.FindCheapest(room));
    }
}
