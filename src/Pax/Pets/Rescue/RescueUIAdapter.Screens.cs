using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.Pax.Pets;

/// <summary>What the screens ask about strays.</summary>
public sealed partial class RescueUIAdapter
{
    [Inject] private readonly ShelterService _shelter = null!;
    [Inject] private readonly UIZonesAdapter _zones = null!;
    [Inject] private readonly IZonesSystem _zonesSystem = null!;
    [Inject] private readonly PaxGameStaticModel _data = null!;
    [Inject] private readonly IInvestigationKnowledge _investigations = null!;

    public HomelessPetModel? CurrentRescue => rescue.CurrentRescue?.Pet;

    /// <summary>Somebody on the way, or at the door.</summary>
    public bool IsRescueActive => rescue.CurrentRescue is not null;

    /// <summary>In seconds that the player waits; 0 while the van is here.</summary>
    public float RescueTimeUnscaled =>
        rescue.CurrentRescue is { Status: eRescueStatus.Rescuing } current ? current.TimeLeftUnscaled : 0;

    /// <summary>From 0 to 1.</summary>
    public float RescueProgress => rescue.CurrentRescue is { Status: eRescueStatus.Rescuing, Pet: { RescueDuration: > 0 } pet } current
        ? 1 - current.TimeLeft / pet.RescueDuration : 0;

    public bool IsBeingRescued(HomelessPetModel? pet) => Is(pet, eRescueStatus.Rescuing);
    public bool IsRescueFinished(HomelessPetModel? pet) => Is(pet, eRescueStatus.Rescued);

    /// <summary>All who could move in, and whoever is about to.</summary>
    public List<HomelessPetModel> GetRescuablePets() => [.. rescue.RescueSlots.Select(slot => slot.Pet).OfType<HomelessPetModel>()];

    /// <summary>Of a coat that is new to him the player reads only whether it is a dog or a cat.</summary>
    /// <param name="kind">As counters call it: "DOG", "PUG", or nothing for any.</param>
    public bool IsKnownAs(string kind, HomelessPetModel pet) => kind == "" || kind == $"{pets.GetPetTypeById(pet.TemplateId)}"
        || pets.IsUnlocked(pet.TemplateId) && kind == $"{pets.GetPetBreedById(pet.TemplateId)}";

    public string GetNextDraftTimeText(float timeLeft) => string.Format(Text("UI_DRAFT_TIME_RESCUES_LEFT"),
        $"<b>{timeLeft.ToShortReadableTime(world.Texts, -1, TIME_UNIT.SECOND, TIME_UNIT.DAY)}</b>");

    /// <summary>How much waits for the player on a page of the animals' folder.</summary>
    public int GetPetsAlerts(ePetsSubMenuType page) => page switch
    {
        ePetsSubMenuType.SHELTER => _shelter.GetSickPets().Count,
        ePetsSubMenuType.RESCUE => CanDoSomethingForStrays() ? 1 : 0,
        ePetsSubMenuType.COLLECTION => pets.IsAnyPetQuestClaimable() ? 1 : 0,
        _ => 0,
    };

    private bool CanDoSomethingForStrays() => rescue.CurrentRescue switch
    {
        { Status: eRescueStatus.Rescued, Pet: { } pet } => HasBasket(pet),
        { } => false,
        null => rescue.RescueSlots.Any(slot => slot is { Status: eRescueStatus.WaitingRescue, Pet: { } pet }
            && currencies.MoneyController.CanAffordCurrencyPrice(pet.RescueCost)),
    };

    /// <summary>Somebody at the door, or one whom the van could fetch now: in both cases a basket is free for him.</summary>
    public HomelessPetModel? FindWhoCanMoveIn() => GetRescuablePets().Find(pet => HasBasket(pet) && (IsRescueFinished(pet)
        || rescue.IsOnOffer(pet) && currencies.MoneyController.CanAffordCurrencyPrice(pet.RescueCost) && !HasDependencies(pet, out _)));

    /// <summary>Some breeds ask for research, or for a room. Of both, only the research is named: it comes first.</summary>
    public bool HasDependencies(HomelessPetModel pet, out string text)
    {
        text = "";
        if (_data.GetPetModel(pet.TemplateId) is not { } row) return false;
        if (row.requiredInvestigationID != ""
            && !_investigations.IsInvestigationUnlocked(row.requiredInvestigationID, row.requiredInvestigationLevel))
            text = _zones.GetInvestigationText((row.requiredInvestigationID, row.requiredInvestigationLevel), "SHORT");
        else if (row.requiredZoneID != "" && !(_zonesSystem.Find(row.requiredZoneID)?.model.level >= row.requiredZoneLevel))
            text = _zones.GetZoneText(row.requiredZoneID, row.requiredZoneLevel, "SHORT");
        return text != "";
    }

    public void FocusDependencies(HomelessPetModel pet) => _solve.FocusOnPetDependency(pet.TemplateId);

    private bool HasBasket(HomelessPetModel pet) => rescue.HasFreeSlotForPet(pets.GetPetTypeById(pet.TemplateId));

    private bool Is(HomelessPetModel? pet, eRescueStatus status) =>
        pet is not null && rescue.CurrentRescue is { } current && current.Pet == pet && current.Status == status;
}
