using Autofac;
using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>Checks that each goal watches a counter that can grow, leads to a place where the player can raise it, and has a valid reward.</summary>
internal sealed class GoalsCheck : IContentCheck
{
    private const string Counted = $"a counter that {nameof(PaxStatisticsService)} raises";

    public void Run(ContentReport report)
    {
        using var features = GameModule.BuildAll();
        var tables = report.LoadTables();
        var counters = FindCounters(tables);
        var presents = tables.GetQuestGroup(features.Resolve<DailyPrizesSettings>().questGroupId)?.quests ?? [];
        foreach (var quest in report.RowsOf("quests"))
        {
            if (!ContentTables.ValuesIn(quest.Value["goal_value"]).Any())
                report.Refuse("quests", quest, "goal_value", "a list with a number for each goal");
            report.CheckLengths("quests", quest, "goal_check", "goal_context", "goal_parameter", "goal_value");
            foreach (var value in ContentTables.ValuesIn(quest.Value["goal_value"]))
                if ((int)value <= 0) report.Refuse("quests", value, "at least 1, or the goal is reached at once");
            foreach (var check in ContentTables.ValuesIn(quest.Value["goal_check"]))
                if (!features.IsRegisteredWithKey<IGoalChecker>($"{check}"))
                    report.Refuse("quests", check, $"the key of an {nameof(IGoalChecker)} that a module registers");

            // Daily presents count nothing: the server completes the next one on each day on which the player plays.
            if (!presents.Contains(quest.Name)) CheckParameters(report, quest, counters, tables);
            CheckReward(report, quest, tables);
        }
        foreach (var achievement in report.RowsOf("achievements"))
            if ((string?)achievement.Value["statistic"] is { } counter && !counters.Contains(counter))
                report.Refuse("achievements", achievement, "statistic", Counted);
    }

    /// <summary>
    /// Checks that each goal names a counter, unless it has its own <see cref="IGoalChecker"/>, and that its button leads to a place.
    /// </summary>
    private static void CheckParameters(ContentReport report, JProperty quest, HashSet<string> counters, PaxGameStaticModel tables)
    {
        var checkers = ContentTables.ValuesIn(quest.Value["goal_check"]).Select(key => $"{key}").ToList();
        foreach (var (goal, parameter) in ContentTables.ValuesIn(quest.Value["goal_parameter"]).Index())
        {
            var isCounter = checkers.ElementAtOrDefault(goal) is null or GoalStatisticChecker.Id;
            if (isCounter && !counters.Contains($"{parameter}")) report.Refuse("quests", parameter, Counted);
            else if (QuestPlaces.FindWay($"{parameter}", tables) is null)
                report.Refuse("quests", parameter,
                    $"one for which {nameof(QuestPlaces)}.{nameof(QuestPlaces.FindWay)} has a place, or the goal's button leads nowhere");
        }
    }

    /// <summary>Checks the first reward of a quest, since the game hands over no other.</summary>
    private static void CheckReward(ContentReport report, JProperty quest, PaxGameStaticModel tables)
    {
        var resource = (string?)quest.Value["reward_resource"]?.FirstOrDefault();
        var goods = (string?)quest.Value["rewardExternalId"]?.FirstOrDefault();
        if (((int?)quest.Value["reward_amount"]?.FirstOrDefault() ?? 0) <= 0) report.Refuse("quests", quest, "reward_amount", "at least 1");
        switch (resource)
        {
            case CurrencyService.MONEY_CURRENCY or CurrencyService.GEMS_CURRENCY or CurrencyService.TOKEN_CURRENCY: return;
            case QuestRewards.Consumable:
                if (goods is null || !tables.skills.ContainsKey(goods))
                    report.Refuse("quests", quest, "rewardExternalId", $"a row of skills.json for the resource {resource}");
                return;
            case QuestRewards.Trivia:
                if (goods is null) report.Refuse("quests", quest, "rewardExternalId", $"a text of the sheet PETS for the resource {resource}");
                else TableTextsCheck.CheckText(report, "quests", quest.Value["rewardExternalId"]![0]!, "PETS", goods);
                if (PetsCollectionQuestsService.FindBreed(tables, quest.Name) is null)
                    report.Refuse("quests", quest, "reward_resource", $"another one: {resource} is for quests of a breed");
                return;
            default:
                string[] known = [CurrencyService.MONEY_CURRENCY, CurrencyService.GEMS_CURRENCY, CurrencyService.TOKEN_CURRENCY,
                    QuestRewards.Consumable, QuestRewards.Trivia];
                report.Refuse("quests", quest, "reward_resource", $"one of {string.Join(", ", known)}");
                return;
        }
    }

    /// <summary>
    /// Names of all counters that can grow with these tables. To find them, calls each method of <see cref="PaxStatisticsService"/> for every
    /// row that it can count.
    /// </summary>
    private static HashSet<string> FindCounters(PaxGameStaticModel tables)
    {
        var counters = new StatisticsSystem();
        var statistics = new PaxStatisticsService(counters);
        statistics.OnLawyerHired();
        foreach (var (id, zone) in tables.zones)
        {
            statistics.OnZoneLevelUp(new ZoneModel(id, zone));
            statistics.OnStarsOnOfficeChange(id, 1);
            statistics.OnElementGenerated(zone.documentId, 1);
            statistics.OnElementDelivered(zone.documentId, 1);
        }
        foreach (var person in tables.people.Values) statistics.OnEmployeeHired(person.type);
        foreach (var id in tables.investigations.Keys) statistics.OnInvestigationLevelUp(id, 1);
        foreach (var id in tables.reputationUpgrades.Keys) statistics.OnReputationUpgrade(id, 1);
        foreach (var pet in tables.pets.Values)
        {
            statistics.OnPetRescued(pet.type, pet.breed);
            statistics.OnPetAdopted(pet.type, pet.breed);
            foreach (var need in Enum.GetValues<eShelterPetRequirements>()) statistics.OnPetProcessed(need, pet.breed);
            foreach (var treatment in tables.treatments.Keys) statistics.OnPetHealed(treatment, $"{pet.type}", $"{pet.breed}");
        }
        // PaxPrestigeService counts the stars by itself.
        return [PaxPrestigeService.BonusName, .. counters.GeneratePersistentData().intValues.Keys];
    }
}
