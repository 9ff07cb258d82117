using Pax.Engine;
using torvane.json;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Game;

/// <summary>
/// All tables that designers edit in `content/tables`. Each has its rows by id, in the order of the file. A missing table is empty, and a
/// getter returns null for a missing row.
/// </summary>
public sealed class PaxGameStaticModel(World world, IJsonSystem json, IAnalyticsProvider analytics)
    : GameStaticModel(world, json, analytics)
{
    [NeedsRow("reputation")] public const string REPUTATION_KEY = "REPUTATION";
    [NeedsRow("emergenciesBoosters")] public const string EMERGENCIES_BOOSTER_KEY = "EMERGENCIES_BOOSTER_01";

    public override ITable<PaxInAppStaticModel> inApps { get; } = new Table<PaxInAppStaticModel>();
    public override ITable<OroInGameStaticModel> inGames { get; } = new Table<OroInGameStaticModel>();
    public override ITable<PaxConfigurationStaticModel> config { get; } = new Table<PaxConfigurationStaticModel>();
    public override ITable<PaxGachaSpinStaticModel> spins { get; } = new Table<PaxGachaSpinStaticModel>();
    public override ITable<PaxQuestStaticModel> quests { get; } = new Table<PaxQuestStaticModel>();

    public readonly OrderedDictionary<string, PaxCityStaticModel> cities = [];
    public readonly OrderedDictionary<string, PaxZoneStaticModel> zones = [];
    public readonly OrderedDictionary<string, PaxPeopleStaticModel> people = [];
    public readonly OrderedDictionary<string, CaseStaticModel> cases = [];
    public readonly OrderedDictionary<string, ImprovementStaticModel> improvements = [];
    public readonly OrderedDictionary<string, ImprovementTierStaticModel> improvementTiers = [];
    public readonly OrderedDictionary<string, PaxManagerStaticModel> managers = [];
    public readonly OrderedDictionary<string, PaxVipStaticModel> vips = [];
    public readonly OrderedDictionary<string, ProcedureStaticModel> procedures = [];
    public readonly OrderedDictionary<string, InvestigationStaticModel> investigations = [];
    public readonly OrderedDictionary<string, AchievementStaticModel> achievements = [];
    public readonly OrderedDictionary<string, AttributeStaticModel> attributes = [];
    public readonly OrderedDictionary<string, PrestigeRankStaticModel> prestigeRanks = [];
    public readonly OrderedDictionary<string, DraftStaticModel> drafts = [];
    public readonly OrderedDictionary<string, PaxSaleInfoStaticModel> salesInfo = [];
    public readonly OrderedDictionary<string, SkillStaticModel> skills = [];
    public readonly OrderedDictionary<string, SeasonStaticModel> seasons = [];
    public readonly OrderedDictionary<string, ReputationStaticModel> reputation = [];
    public readonly OrderedDictionary<string, ReputationUpgradeStaticModel> reputationUpgrades = [];
    public readonly OrderedDictionary<string, EmergencyStaticModel> emergencies = [];
    public readonly OrderedDictionary<string, EmergencyRewardStaticModel> emergencyRewards = [];
    public readonly OrderedDictionary<string, EmergenciesGroupStaticModel> emergenciesGroups = [];
    public readonly OrderedDictionary<string, EmergenciesBoosterStaticModel> emergenciesBoosters = [];
    public readonly OrderedDictionary<string, GlobalStaticModel> globals = [];
    public readonly OrderedDictionary<string, GeneralPetStaticModel> pets = [];
    public readonly OrderedDictionary<string, PetTagsStaticModel> petTags = [];
    public readonly OrderedDictionary<string, TreatmentStaticModel> treatments = [];
    public readonly OrderedDictionary<string, TreatmentGroupStaticModel> treatmentGroups = [];
    public readonly OrderedDictionary<string, TreatmentConfig> treatmentConfigs = [];
    public readonly OrderedDictionary<string, DeckStaticModel> decks = [];
    public readonly OrderedDictionary<string, RescueDurationStaticModel> rescueDurations = [];
    public readonly OrderedDictionary<string, RescueDurationConfig> rescueDurationConfigs = [];
    public readonly OrderedDictionary<string, RescueRestockStaticModel> rescueRestocks = [];
    public readonly OrderedDictionary<string, RescueRestockConfig> rescueRestockConfigs = [];
    public readonly OrderedDictionary<string, RescueTagsInfo> rescueTagsInfo = [];
    public readonly OrderedDictionary<string, ShelterRequirementsStaticModel> shelterRequirements = [];
    public readonly OrderedDictionary<string, ShelterRequirementsConfig> shelterRequirementConfigs = [];
    public readonly OrderedDictionary<string, AdoptionRestockConfig> adoptionRestockConfigs = [];
    public readonly OrderedDictionary<string, AdoptionRestockStaticModel> adoptionRestocks = [];
    public readonly OrderedDictionary<string, AdoptionPetitionConfigStaticModel> adoptionPetitionConfigs = [];
    public readonly OrderedDictionary<string, AdoptionPetitionStaticModel> adoptionPetitions = [];
    public readonly OrderedDictionary<string, PortraitPieceCategoryStaticModel> portraitPieceCategories = [];
    public readonly OrderedDictionary<string, PortraitPieceStaticModel> portraitPieces = [];
    public readonly OrderedDictionary<string, ProgressTimeReductionTierStaticModel> progressTimeReductionTiers = [];
    public readonly OrderedDictionary<string, TabbitOffersGroupStaticModel> tabbitOfferGroups = [];
    public readonly OrderedDictionary<string, TabbitOffersSubGroupStaticModel> tabbitOfferSubGroups = [];
    public readonly OrderedDictionary<string, TabbitOfferStaticModel> tabbitOffers = [];

    public PaxCityStaticModel? GetCity(string cityId) => cities.GetValueOrDefault(cityId);
    public PaxZoneStaticModel? GetZone(string zoneId) => zones.GetValueOrDefault(zoneId);
    public PaxPeopleStaticModel? GetPeople(string peopleId) => people.GetValueOrDefault(peopleId);
    public CaseStaticModel? GetCase(string caseId) => cases.GetValueOrDefault(caseId);
    public ImprovementStaticModel? GetImprovement(string improvementId) => improvements.GetValueOrDefault(improvementId);
    public ImprovementTierStaticModel? GetImprovementTier(string tierId) => improvementTiers.GetValueOrDefault(tierId);
    public PaxManagerStaticModel? GetManager(string managerId) => managers.GetValueOrDefault(managerId);
    public PaxVipStaticModel? GetVip(string vipId) => vips.GetValueOrDefault(vipId);
    public ProcedureStaticModel? GetProcedure(string procedureId) => procedures.GetValueOrDefault(procedureId);
    public InvestigationStaticModel? GetInvestigation(string investigationId) =>
        investigations.GetValueOrDefault(investigationId);
    public AttributeStaticModel? GetAttribute(string attributeId) => attributes.GetValueOrDefault(attributeId);
    public PrestigeRankStaticModel? GetPrestigeRank(string prestigeRankId) => prestigeRanks.GetValueOrDefault(prestigeRankId);
    public DraftStaticModel? GetDraft(string draftId) => drafts.GetValueOrDefault(draftId);
    public PaxSaleInfoStaticModel? GetSaleInfo(string saleId) => salesInfo.GetValueOrDefault(saleId);
    public SkillStaticModel? GetSkill(string skillId) => skills.GetValueOrDefault(skillId);
    public SeasonStaticModel? GetSeason(string seasonId) => seasons.GetValueOrDefault(seasonId);
    public ReputationStaticModel? GetReputationModel() => reputation.GetValueOrDefault(REPUTATION_KEY);
    public EmergenciesBoosterStaticModel? GetEmergenciesBoosterModel() =>
        emergenciesBoosters.GetValueOrDefault(EMERGENCIES_BOOSTER_KEY);
    public GeneralPetStaticModel? GetPetModel(string petId) => pets.GetValueOrDefault(petId);
    public TreatmentStaticModel? GetTreatmentModel(string treatmentId) => treatments.GetValueOrDefault(treatmentId);
    public TreatmentGroupStaticModel? GetTreatmentGroupStaticModel(string groupId) => treatmentGroups.GetValueOrDefault(groupId);
    public TreatmentConfig? GetTreatmentConfigsStaticModel(string configId) => treatmentConfigs.GetValueOrDefault(configId);
    public PaxQuestStaticModel? GetPaxQuest(string questId) => quests.GetValueOrDefault(questId);
}
