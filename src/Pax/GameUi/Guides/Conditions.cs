using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

// When each guide comes, and by what it is seen that it isn't needed any more. They are asked at each chance of a start, so
// whatever is cheap to know is asked first.

/// <summary>Guides come to a player who looks at the city.</summary>
public abstract class CityTutorialCondition : TutorialConditions
{
    [Inject] protected readonly PaxUISystem _paxUISystem = null!;
    [Inject] protected readonly IZonesSystem _zonesSystem = null!;

    /// <summary>No menu is open, nor on its way out: it may make room for the next one.</summary>
    protected bool HasNoMenu => !_paxUISystem.IsMenuOpen && !_paxUISystem.InputModule.IsHeld;

    /// <summary>Null if the tables don't know it: the guide that asks never comes then.</summary>
    protected PaxZoneController? Zone(string id) => _zonesSystem.Find(id) as PaxZoneController;
    protected bool IsBuiltOrBuilding(string id) => Zone(id) is { } zone && (zone.IsBuilt || zone.Build.IsBuilding);
    public override bool ShouldStart() => HasNoMenu;
}

public sealed class TutorialConditionIntro(LawyersSystem lawyerSystem) : CityTutorialCondition
{
    public override bool ShouldBeCompleted() => lawyerSystem.HiredLawyers.Any();
}

public sealed class TutorialConditionAssignVeterinary : CityTutorialCondition
{
    internal const string OFFICE_NAME = "CONSULTATION_01";

    public override bool ShouldStart() => HasNoMenu || _paxUISystem.CurrentMenuInStack is AssignLawyerMenu;
    public override bool ShouldBeCompleted() => Zone(OFFICE_NAME) is OfficeRoomController { Lawyer: not null };
}

public sealed class TutorialConditionsUpgradeOffice(ITutorialProgressService tutorialProgressService) : CityTutorialCondition
{
    private const string ZONE_ID = "CONSULTATION_01";

    public override bool ShouldStart() => (HasNoMenu || _paxUISystem.CurrentMenuInStack is OfficeRoomMenu)
        && tutorialProgressService.IsCompleted(nameof(eTutorial.ASSIGN_VETERINARY));

    /// <summary>The desk of the first level is a gift to its end. What comes after it costs coins.</summary>
    public override bool ShouldBeCompleted() => Zone(ZONE_ID) is BaseRoomController room
        && (room.model.level > 1 || room.Improvements.GetAllImprovements().FirstOrDefault() is { IsAtMaxLevel: true });
}

public sealed class TutorialConditionNeeds(RescueService rescueService, ShelterService shelterService) : CityTutorialCondition
{
    internal const string ZONE_ID = "SHELF_FOOD";

    /// <summary>The lesson is about the first guest: a stray on its way, or at the door, has to be let in before.</summary>
    public override bool ShouldStart() => HasNoMenu && Zone(ZONE_ID) is { CanBuild: true }
        && (shelterService.ShelterPets.Count > 0 || rescueService.CurrentRescue is null);
    public override bool ShouldBeCompleted() => IsBuiltOrBuilding(ZONE_ID);
}

public sealed class TutorialConditionNeedsDelivery(ITutorialProgressService tutorialProgressService) : CityTutorialCondition
{
    private const string ZONE_ID = "DELIVERY_BOOTH_01";

    public override bool ShouldStart() => HasNoMenu && tutorialProgressService.IsCompleted(nameof(eTutorial.NEEDS));
    public override bool ShouldBeCompleted() => IsBuiltOrBuilding(ZONE_ID);
}

/// <summary>It is tried each time that a case shows its papers.</summary>
public sealed class TutorialResourcesConditional : CityTutorialCondition
{
    private const string ZONE_ID = "SHELF_MEDICINE";

    public override bool ShouldStart() => HasNoMenu && Zone(ZONE_ID) is { CanBuild: true }
        && _zonesSystem.All<OfficeRoomController>().Exists(office => office.GetNeededDocuments().ContainsKey("MEDICINES"));

    public override bool ShouldBeCompleted() => IsBuiltOrBuilding(ZONE_ID);
}

/// <summary>It only shows the way to the evening school, so it needs no rosettes.</summary>
public sealed class TutorialDoctorTrainingConditional(LawyersSystem lawyersSystem, IInvestigationKnowledge investigationSystem)
    : CityTutorialCondition
{
    [NeedsRow("investigations")] private const string INVESTIGATION_NAME = "EMP_TRAINING_COUNT";

    public override bool ShouldStart() => HasNoMenu && lawyersSystem.HiredLawyers.Any(lawyer => lawyer.Office is not null)
        && investigationSystem.IsInvestigationUnlocked(INVESTIGATION_NAME, 1);
}

/// <summary>It may be of no use just now: Poppy says to keep it for the right moment.</summary>
public sealed class TutorialConsumablesConditional(ISkillsSystem skillsSystem, World world) : CityTutorialCondition
{
    public override bool ShouldStart() => HasNoMenu && skillsSystem.Skills.Any(skill => skill.Charges > 0);

    public override bool ShouldBeCompleted() => world.Preferences.GetInt(GameplayEventsListener.SkillWasUsed) == 1;
}

public sealed class TutorialTokensConditional(
    CurrencyService currencyService, ReputationUpgradesService reputationUpgradesService, World world) : CityTutorialCondition
{
    private const int TOKEN_AMOUNT = 100;
    internal const string PreferenceId = "TOKEN_MENU_OPEN";

    public override bool ShouldStart() => HasNoMenu && currencyService.TokensController.GetAmount() >= TOKEN_AMOUNT
        && reputationUpgradesService.ReputationUpgrades.Any(upgrade => !reputationUpgradesService.IsBlocked(upgrade));

    public override bool ShouldBeCompleted() => world.Preferences.GetInt(PreferenceId) == 1;
}
