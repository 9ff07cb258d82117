namespace Torvane.Pax.Game;

/// <summary>
/// Who comes after whom. A system stands here under its type's name, without the I of an interface, where something happens to it.
/// One that sleeps in this game is passed over.
/// </summary>
public static class GameOrder
{
    public static readonly string[] Initialize =
    [
        "BonusesSystem", "PaxQuestSystem", "CameraService", "SelectService", "LocalPushNotificationGenerator", "TestABUtils",
        "CurrencyService", "PaxPeopleSystem", "EmployeesSystem", "ClientsSystem", "LawyersSystem", "UnitWalkSystem",
        "InvestigationSystem", "ManagerService", "PaxBalanceService", "SkillsSystem", "ReputationSystem",
        "ReputationEventsListener", "ReputationUpgradesService", "AmbulancesSystem", "PetsSystem", "DeckSystem", "RescueService",
        "PetsCollectionService", "TutorialsSystem", "AttributeDailyDraft", "ShelterService", "DoctorEventsSystem",
        "EmergenciesSystem", "EmergenciesBoosterSystem", "AwayService", "PaxUISystem",
    ];

    /// <summary>What begins with play, once the save and the time away are in.</summary>
    public static readonly string[] Start = ["PaxQuestSystem", "BuildersService", "SessionService", "ZonesSystem"];

    /// <summary>What begins with it but needs a game that plays, as whatever is built.</summary>
    public static readonly string[] StartInPlay = ["TabbitBuildZoneService"];

    public static readonly string[] Step =
    [
        "PaxUISystem", "MusicService", "CameraService", "PracticeLimits", "TimedJobsSystem", "ZonesSystem", "UnitWalkSystem",
        "VideoProfitsService", "PaxPeopleSystem", "PaxVipService", "ClientsSystem", "InvestigationSystem", "PaxBalanceService",
        "SeasonsSystem", "SkillsSystem", "LawyersSystem", "AmbulancesSystem", "RescueService", "PetDraftSystem",
        "AdoptionDraftSystem", "AdoptionSystem", "NotificationsService", "PoppyAsides", "BoostNews", "TabbitService",
        "DoctorEventsSystem", "EmergenciesSystem", "EmergenciesBoosterSystem", "TroubleSigns",
    ];

    /// <summary>Builders work on in all rooms.</summary>
    public const string Builds = "ZonesSystem";

    /// <summary>While the player is away, before the builders. Boosts run out first.</summary>
    public static readonly string[] Away =
    [
        "VideoProfitsService", "LawyerDraftSystem", "PetDraftSystem", "AdoptionDraftSystem", "SkillsSystem",
        "InvestigationSystem", "RescueService", "AdoptionSystem", "ProgressTimeReducerSystem", "ShelterService",
        "AutoManagerSimulationService",
    ];

    /// <summary>When a skill lets time leap. Other skills don't lose any of theirs.</summary>
    public static readonly string[] Leap =
    [
        "VideoProfitsService", "LawyerDraftSystem", "PetDraftSystem", "AdoptionDraftSystem", "InvestigationSystem",
        "RescueService", "AdoptionSystem", "ProgressTimeReducerSystem", "ShelterService", Builds,
        "AutoManagerSimulationService",
    ];

    /// <summary>The city closes last of these: whoever comes after it must bear that its views are gone.</summary>
    public static readonly string[] EndWithCity =
    [
        "LocalPushNotificationGenerator", "AwayService", "PaidOrders", "TroubleSigns", "TutorialsSystem", "PetsCollectionService",
        "RescueService", "DeckSystem", "ResourcesEffectsService", "PaxUISystem", "ManagersView", "ManagerService",
        "InvestigationSystem", "UnitWalkSystem", "CitySystem",
    ];

    public static readonly string[] EndAfterCity =
    [
        "LawyersSystem", "EmployeesSystem", "ClientsSystem", "ZonesSystem", "TimedJobsSystem", "PaxPeopleSystem", "SelectService",
        "CameraService", "PaxQuestSystem", "BuildersService", "AmbulancesSystem", "SuppliesBoxSpawnService",
        "ReputationUpgradesService", "PetsSystem", "AdoptionSystem", "TabbitService", "ShelterService",
    ];

    /// <summary>The records of a save, as they are gathered.</summary>
    public static readonly string[] Gather =
    [
        "statistics", "cityLevel", "zones", "currencies", "videoProfits", "managers", "employees", "clients",
        "investigations", "lawyers", "seasons", "skills", "reputationUpgrades", "attributeDraftSaveModel", "deckSaveModel",
        "shelterSaveModel", "petsCollectionSaveModel", "rescueSaveModel", "adoptionSaveModel", "purchasesPersistentModel",
        "tutorials", "progressTimeReducerPersistentModel", "tabbitPersistentModel", "emergencies", "madeAt", "untakenIncome",
    ];

    /// <summary>
    /// The same records, as they are given back. The city comes first, for it makes the zones. Some steps between them have
    /// no record: they look anew at what stands by then.
    /// </summary>
    public static readonly string[] Apply =
    [
        "statistics", "cityLevel", "zones", "managers", "seasons", "employees", "clients", "lawyers", "rescueService",
        "rescueSaveModel", "adoptionSaveModel", "zonesAgain", "currencies", "videoProfits", "investigations", "skills",
        "reputationUpgrades", "attributeDraftSaveModel", "deckSaveModel", "shelterSaveModel", "petsCollectionSaveModel",
        "adoptionSystem", "purchasesPersistentModel", "tutorials", "progressTimeReducerPersistentModel",
        "tabbitPersistentModel", "emergencies", "untakenIncome", "bonuses",
    ];
}
