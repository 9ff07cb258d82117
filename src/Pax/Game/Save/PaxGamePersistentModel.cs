using Newtonsoft.Json;
using Torvane.Core;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>The whole practice, as it is saved. Each record belongs to the feature that writes it.</summary>
public sealed class PaxGamePersistentModel : GamePersistentModelBase
{
    /// <summary>Stays as it is: whatever changes raises <see cref="CurrentForm"/>.</summary>
    public const int Version = 2;

    /// <summary>
    /// Whoever adds to what is saved, or changes it, in whatever record, raises this by one: an older game, which would lose that, then
    /// leaves the save alone. What has to be converted is so in <see cref="OlderSaves"/>.
    /// </summary>
    public const int CurrentForm = 6;

    /// <summary>The form, and the names of all fields in it, shortened. Once they change, a test says what to write here.</summary>
    public const string SavedFields = "6:fdaa35b7432e";

    public int cityLevel = 1;
    public StatisticsSaveModel statistics = new();
    public Dictionary<string, PaxZonePersistentModel> zones = [];
    public Dictionary<string, CurrencySaveModel> currencies = [];
    public VideoProfitsSaveModel videoProfits = new();
    public ManagerServicePersistentModel managers = new();
    public TutorialsPersistentData tutorials = new();
    public EmployeesSystemPersistentModel employees = new();
    public ClientsSystemPersistentModel clients = new();
    public InvestigationSystemPersistentModel investigations = new();
    public LawyersSystemPersistentModel lawyers = new();
    public SeasonsSystemPersistentModel seasons = new();
    public SkillsSystemPersistentModel skills = new();
    public ReputationPersistentModel reputation = new();
    public ReputationUpgradesPersistentModel reputationUpgrades = new();
    public AttributeDraftSaveModel attributeDraftSaveModel = new();
    public DeckSaveModel deckSaveModel = new();
    public ShelterSaveModel shelterSaveModel = new();
    public PetsCollectionSaveModel petsCollectionSaveModel = new();
    public RescueSaveModel rescueSaveModel = new();
    public AdoptionSaveModel adoptionSaveModel = new();
    public PurchasesPersistentModel purchasesPersistentModel = new();
    public ProgressTimeReducerPersistentData progressTimeReducerPersistentModel = new();
    public TabbitPersistentModel tabbitPersistentModel = new();

    /// <summary>None until players meet emergencies.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public EmergenciesPersistentModel? emergencies;

    /// <summary>None once the player has taken what a long absence brought.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public double? untakenIncome;

    /// <summary>In the first version rooms counted their furniture in another way.</summary>
    [JsonIgnore] public bool RecalculateZoneTiers => version == 1;
}
