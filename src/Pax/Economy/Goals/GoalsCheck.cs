using Autofac;
using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>Each goal watches something that is counted, leads to where that happens, and gives what the game can hand over.</summary>
internal sealed class GoalsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        const string file = "tables/quests.json";
        using var features = GameModule.BuildAll();
        var rows = TablesCheck.Load(report);
        var counters = CountAll(rows);
        var skills = report.Read("tables/skills.json") as JObject;
        foreach (var (id, row) in report.Read(file) as JObject ?? [])
        {
            var goals = row!["goal_value"]?.Count() ?? 0;
            if (goals == 0 || new[] { "goal_check", "goal_context", "goal_parameter" }.Any(list => row[list]?.Count() != goals))
                report.Fault(file, row, $"{id} needs a check, a context, a parameter and a value for each of its goals");
            foreach (var value in row["goal_value"] ?? new JArray())
                if ((int?)value is null or <= 0) report.Fault(file, value, $"{id} is reached before anybody begins: its goal_value is {value}");
            foreach (var check in row["goal_check"] ?? new JArray())
                if (!features.IsRegisteredWithKey<IGoalChecker>((string?)check ?? ""))
                    report.Fault(file, row, $"{id} has a goal that nobody can count: no {nameof(IGoalChecker)} is registered as {check}");
            foreach (var watched in row["goal_parameter"] ?? new JArray())
                if ((string?)watched is { Length: > 0 } counter)
                {
                    if (!counters.Contains(counter)) report.Fault(file, watched, $"{id} can't be reached: nobody counts {counter}");
                    else if (QuestPlaces.FindWay(counter, rows) is null)
                        report.Fault(file, watched, $"{id} leads nowhere: {nameof(QuestPlaces)}.cs has no place for {counter}");
                }
            var kind = (string?)row["reward_resource"]?.FirstOrDefault();
            var amount = (int?)row["reward_amount"]?.FirstOrDefault() ?? 0;
            var external = (string?)row["rewardExternalId"]?.FirstOrDefault();
            var isKnown = kind switch
            {
                CurrencyService.MONEY_CURRENCY or CurrencyService.GEMS_CURRENCY or CurrencyService.TOKEN_CURRENCY => true,
                QuestRewards.Consumable => external is not null && skills?.ContainsKey(external) != false,
                QuestRewards.Trivia => external is not null && PetsCollectionQuestsService.FindBreed(rows, id) is not null,
                _ => false,
            };
            if (!isKnown || amount <= 0) report.Fault(file, row, $"{id} gives what nobody can hand over: {amount} {kind} {external}".TrimEnd());
            if (kind == QuestRewards.Trivia && external is not null) TableTextsCheck.Ask(report, "quests", row, "PETS", external);
        }
        foreach (var achievement in TablesCheck.RowsOf(report, "achievements"))
            if ((string?)achievement.Value["statistic"] is { } counter && !counters.Contains(counter))
                report.Fault("tables/achievements.json", achievement, $"{achievement.Name} can't be reached: nobody counts {counter}");
    }

    /// <summary>All that can happen with these tables happens once: what is counted then is what a goal may watch.</summary>
    private static HashSet<string> CountAll(PaxGameStaticModel rows)
    {
        var counters = new StatisticsSystem();
        var practice = new PaxStatisticsService(counters);
        practice.OnLawyerHired();
        foreach (var (id, room) in rows.zones)
        {
            practice.OnZoneLevelUp(new ZoneModel(id, room));
            practice.OnStarsOnOfficeChange(id, 1);
            practice.OnElementGenerated(room.documentId, 1);
            practice.OnElementDelivered(room.documentId, 1);
        }
        foreach (var somebody in rows.people.Values) practice.OnEmployeeHired(somebody.type);
        foreach (var id in rows.investigations.Keys) practice.OnInvestigationLevelUp(id, 1);
        foreach (var id in rows.reputationUpgrades.Keys) practice.OnReputationUpgrade(id, 1);
        foreach (var pet in rows.pets.Values)
        {
            practice.OnPetRescued(pet.type, pet.breed);
            practice.OnPetAdopted(pet.type, pet.breed);
            foreach (var need in Enum.GetValues<eShelterPetRequirements>()) practice.OnPetProcessed(need, pet.breed);
            foreach (var treatment in rows.treatments.Keys) practice.OnPetHealed(treatment, $"{pet.type}", $"{pet.breed}");
        }
        return [PaxPrestigeService.BonusName, .. counters.GeneratePersistentData().intValues.Keys];
    }
}
