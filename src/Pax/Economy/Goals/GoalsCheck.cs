using Autofac;
using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>Each goal can be counted, and gives something that the game can hand over.</summary>
internal sealed class GoalsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        const string file = "tables/quests.json";
        using var features = GameModule.BuildAll();
        var skills = report.Read("tables/skills.json") as JObject;
        foreach (var (id, row) in report.Read(file) as JObject ?? [])
        {
            var goals = row!["goal_value"]?.Count() ?? 0;
            if (goals == 0 || new[] { "goal_check", "goal_context", "goal_parameter" }.Any(list => row[list]?.Count() != goals))
                report.Fault(file, row, $"{id} needs a check, a context, a parameter and a value for each of its goals");
            foreach (var check in row["goal_check"] ?? new JArray())
                if (!features.IsRegisteredWithKey<IGoalChecker>((string?)check ?? ""))
                    report.Fault(file, row, $"{id} has a goal that nobody can count: no {nameof(IGoalChecker)} is registered as {check}");
            var kind = (string?)row["reward_resource"]?.FirstOrDefault();
            var external = (string?)row["rewardExternalId"]?.FirstOrDefault();
            var isKnown = kind switch
            {
                CurrencyService.MONEY_CURRENCY or CurrencyService.GEMS_CURRENCY or CurrencyService.TOKEN_CURRENCY => true,
                QuestRewards.Consumable => external is not null && skills?.ContainsKey(external) != false,
                "trivia" => external is not null,
                _ => false,
            };
            if (!isKnown || (int?)row["reward_amount"]?.FirstOrDefault() is null or <= 0)
                report.Fault(file, row, $"{id} gives nothing that can be handed over");
        }
    }
}
