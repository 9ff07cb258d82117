using System.Globalization;

namespace Pax.Tests.Economy;

public sealed class BonusesTests
{
    private const string Office = "CONSULTATION_01", Trials = "SURGERY_01", Area = "FOOD_AREA", Vault = "MONEY_VAULT";

    /// <summary>
    /// Bonuses, a question and the expected answer. "NAME 0.5" is a bonus of research, "NAME@ROOM 0.5" one of furniture, "lawyer NAME@ROOM 0.5"
    /// an attribute of the lawyer in that room, "helper TYPE 0.5" a hired helper, and "video" a watched film.
    /// </summary>
    private static readonly (string Given, Func<PaxBonusesService, double> Ask, double Answer)[] s_cases =
    [
        ("", b => b.GetProcedureProfitsMultiplier("CONSULTATION", Office), 1),
        ("PROFITS_OFFICE@CONSULTATION_01 0.5, CONSULTATION_PROFITS_EXTRA 0.25, RAY_PROFITS_EXTRA 9",
            b => b.GetProcedureProfitsMultiplier("CONSULTATION", Office), 1.75),
        ("lawyer PROFITS_ANY@CONSULTATION_01 0.25, lawyer PROFITS_CONSULTATION@CONSULTATION_01 0.5, "
            + "lawyer PROFITS_RAY@CONSULTATION_01 9",
            b => b.GetProcedureProfitsGlobalMultiplier("CONSULTATION", Office), 1.75),
        ("helper Profits 0.75, video", b => b.GetProfitsGlobalBonus(), 0.75),
        ("helper Capacity 0.75, video", b => b.GetProfitsGlobalBonus(), 0.5),
        ("helper Capacity 0.5, MONEY_CAPACITY_EXTRA 0.25", b => b.GetTotalCapacityMultiplier(), 1.75),
        ("CONSULTATION_DEPOSIT 0.25, lawyer TIP@CONSULTATION_01 0.5",
            b => b.GetAdditionalPercentageProfitOnAssignClient("CONSULTATION", Office), 0.75),
        ("WORK_SPEED@CONSULTATION_01 0.5, CONSULTATION_SPEED 0.25, SURGERY_SPEED 9", b => b.GetWorkSpeedBonus(Office), 0.75),
        ("WORK_SPEED@SHELF_FOOD 0.5, WAREHOUSE_SPEED 0.25", b => b.GetWorkSpeedBonus("SHELF_FOOD"), 0.75),
        ("lawyer WORK_SPEED_ANY@CONSULTATION_01 0.25, lawyer WORK_SPEED_CONSULTATION@CONSULTATION_01 0.5",
            b => b.GetWorkSpeedGlobalMultiplier(Office), 1.75),
        ("lawyer SHELTER_SPEED_ANY@CONSULTATION_01 0.25, lawyer SHELTER_SPEED_FOOD@SURGERY_01 0.5",
            b => b.GetWorkSpeedGlobalMultiplier(Area), 1.75),
        ("INSTANT_WORK_PROBABILITY@CONSULTATION_01 0.5, lawyer INSTANT_CHANCE_CONSULTATION@CONSULTATION_01 0.25",
            b => b.GetInstantJobChance(Office), 0.75),
        ("INSTANT_WORK_PROBABILITY@FOOD_AREA 0.5, lawyer SHELTER_INSTANT_FOOD@SURGERY_01 0.75",
            b => b.GetInstantJobChance(Area), 1),
        ("lawyer FREE_CHANCE_ANY@CONSULTATION_01 0.25, lawyer FREE_CHANCE_CONSULTATION@CONSULTATION_01 0.5",
            b => b.GetNoDocumentsChance(Office), 0.75),
        ("lawyer LESS_ANY@CONSULTATION_01 0.5", b => b.GetLessDocumentAmount("TOOLS", Office), 0),
        ("lawyer LESS_TOOLS@CONSULTATION_01 0.5, LESS_TOOLS@CONSULTATION_01 0.9", b => b.GetLessDocumentAmount("TOOLS", Office), 2),
        ("QUEUE_DURATION 0.15", b => b.GetQueueTimeOutMultiplier(), 1.15),
        ("lawyer QUEUE_TIMEOUT_ANY@SURGERY_01 0.25, lawyer QUEUE_TIMEOUT_SURGERY@SURGERY_01 0.5",
            b => b.GetQueueTimeoutGlobalMultiplier(Trials), 1.75),
        ("CONSULTATION_MARKETING 0.25, RAY_MARKETING 0.5, SURGERY_MARKETING 1", b => b.GetClientCreationMultiplier(), 2.75),
        ("lawyer MARKETING_ANY@CONSULTATION_01 0.25, lawyer MARKETING_RAY@SURGERY_01 0.5",
            b => b.GetClientCreationGlobalMultiplier(), 1.75),
        ("lawyer BUILD_TIME_REDUCTION@CONSULTATION_01 0.25", b => b.GetBuildTimeReduction(Office), 0.25),
        ("lawyer COSTS_REDUCTION@CONSULTATION_01 0.25", b => b.GetZoneLevelUpCostMultiplier(Office), 0.75),
        ("lawyer COSTS_REDUCTION@CONSULTATION_01 0.25, DISCOUNT_CONSULTATION_LEVEL_UP 0.25",
            b => b.GetImprovementCostMultiplier(Office), 0.5),
        ("lawyer COSTS_REDUCTION@SURGERY_01 0.5, DISCOUNT_SURGERY_LEVEL_UP 0.75", b => b.GetImprovementCostMultiplier(Trials), 0),
        ("DISCOUNT_SURGERY_LEVEL_UP 0.75", b => b.GetImprovementCostMultiplier(Vault), 1),
        ("UPGRADE_CAPACITY@SHELF_FOOD 1.2", b => b.GetTotalCapacityBonusAmount("SHELF_FOOD"), 2),
        ("ADD_SLOT@CONSULTATION_01 3", b => b.GetUpgradeQueueBonus(Office), 3),
        ("PROFITS_OFFICE@STAND_FOOD 0.5", b => b.GetShoppingCartProductPriceMultiplier("FOOD"), 1.5),
        ("PROFITS_OFFICE@STAND_FOOD 0.5", b => b.GetShoppingCartProductPriceMultiplier("TOYS"), 1),
        ("VIP_REWARD_EXTRA 0.5", b => b.GetVipProfitsMultiplier(), 1.5),
        ("SALARY_REDUCTION 0.25", b => b.GetOfficeLawyerLessSalaryMultiplier(), 0.75),
        ("DISCOUNT_INVESTIGATIONS 1.5", b => b.GetInvestigationDiscountBonus(), 1),
        ("DRAFT_UPDATE_TIME 1.2", b => b.GetLawyerDraftRefreshMultiplier(), 0.1),
        ("QUANTITY_EMPLOYEES_DRAFT 1.5", b => b.GetLawyerDraftBonusCandidatesAmount(), 2),
        ("EMPLOYEES_TRAINING_LIMIT 2", b => b.GetMaxTrainableAttributes(), 2),
        ("EMPLOYEES_TRAINING_DISCOUNT 0.25", b => b.GetTrainingDiscountBonus(), 0.25),
        ("RARE_TAGS 0.25", b => b.GetRareTagsChanceBonus(), 0.25),
        ("SHELTER_REPORTS_LIMIT_BONUS 1", b => b.GetRescueReportsBonus(), 1),
        ("RESCUE_COST@RESCUE 0.25", b => new HomelessPetModel(b) { BaseRescueCost = 100 }.RescueCost, 75),
        ("SHELTER_TAGS_REVEALED 1", b => b.GetRevealedTagsBonusAmount(), 1),
        ("SHELTER_TAGS_COUNT_CHANCE 0.25", b => b.GetShelterTagsDiceRollBonus(), 25),
    ];

    [Fact]
    public void Bonuses_add_up_except_that_a_helpers_profit_bonus_replaces_the_profit_bonus_of_videos()
    {
        foreach (var (given, ask, answer) in s_cases)
        {
            using var economy = new TestEconomy();
            foreach (var bonus in given.Split(", ", StringSplitOptions.RemoveEmptyEntries)) Give(economy, bonus);
            var found = ask(economy.Services.Resolve<PaxBonusesService>());
            Assert.True(Math.Abs(found - answer) < 0.0001, $"{given}: {found} instead of {answer}");
        }
    }

    private static void Give(TestEconomy economy, string bonus)
    {
        if (bonus == "video")
        {
            economy.Services.Resolve<VideoProfitsService>().OnProfitVideoWatched();
            return;
        }
        var words = bonus.Split(' ');
        var name = words[^2];
        var value = float.Parse(words[^1], CultureInfo.InvariantCulture);
        if (words[0] == "helper") economy.Helpers[name] = value;
        else if (name.Split('@') is not [var stat, var place]) economy.Research.UpdateBonus(economy, name, value);
        else if (words[0] == "lawyer") economy.City.RoomOf(place).Attributes[stat] = value;
        else economy.City.RoomOf(place).StatsController.GetStat(BonusNames.Parse(stat)).Set(economy, value);
    }

    [Fact]
    public void A_new_bonus_replaces_the_previous_bonus_of_the_same_owner_and_adds_to_the_bonuses_of_other_owners()
    {
        using var economy = new TestEconomy();
        var fees = new object();
        var letters = new object();
        economy.Research.UpdateBonus(fees, "QUEUE_DURATION", 0.5f);
        economy.Research.UpdateBonus(letters, "QUEUE_DURATION", 1);
        economy.Research.UpdateBonus(fees, "QUEUE_DURATION", 0.75f);
        economy.Research.UpdateBonus(fees, "queue_duration", 9);
        Assert.Equal(1.75f, economy.Research.GetBonus(eBonusType.QUEUE_DURATION));
    }

    [Fact]
    public void Talents_of_a_lawyer_give_bonuses_only_while_her_office_is_built()
    {
        using var economy = new TestEconomy();
        var bonuses = economy.Services.Resolve<PaxBonusesService>();
        Assert.Equal(1, bonuses.GetClientCreationGlobalMultiplier());

        economy.City.Zones.Create("CONSULTATION_02", "CONSULTATION_02")!.model.level = 1;
        economy.City.RoomOf("CONSULTATION_02").Attributes["MARKETING_ANY"] = 0.5f;
        Assert.Equal(1.5f, bonuses.GetClientCreationGlobalMultiplier());
        economy.City["CONSULTATION_02"].model.level = 0;
        Assert.Equal(1, bonuses.GetClientCreationGlobalMultiplier());
        economy.City["CONSULTATION_02"].model.level = 1;
        economy.City.Zones.Remove("CONSULTATION_02");
        Assert.Equal(1, bonuses.GetClientCreationGlobalMultiplier());
    }
}
