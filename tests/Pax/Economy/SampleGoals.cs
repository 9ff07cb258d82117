using Newtonsoft.Json.Linq;

namespace Pax.Tests.Economy;

/// <summary>
/// Main goals for tests, in place of those in the game's tables, which can therefore change. The first three are open in a new game.
/// </summary>
internal static class SampleGoals
{
    public static string[] Ids { get; } = ["CASES", "STARS", "OFFICE", "STRAY", "SNACKS", "TEAM"];

    /// <summary>The reward of the first goal.</summary>
    public const int FirstCoins = 240;

    /// <summary>The rows of the goals and of their group.</summary>
    public static JObject Tables { get; } = new()
    {
        ["questGroups"] = new JObject { [PaxQuestSystem.GAME_QUEST_GROUP_ID] = new JObject { ["quests"] = new JArray(Ids) } },
        ["quests"] = new JObject
        {
            ["CASES"] = Goal("CASES", "CONSULTATION_HEALED", 3, "money", FirstCoins),
            ["STARS"] = Goal("STARS", "CONSULTATION_01_STARS", 2, "gems", 5),
            ["OFFICE"] = Goal("OFFICE", "CONSULTATION_02", 1, "money", 930),
            ["STRAY"] = Goal("STRAY", "TOTAL_RESCUED_PETS", 1, "gems", 10),
            ["SNACKS"] = Goal("SNACKS", "FOOD_DELIVERED", 3, "token", 10),
            ["TEAM"] = Goal("TEAM", "VETERINARIAN_HIRED", 4, "money", 500),
        },
    };

    private static JObject Goal(string id, string counter, int target, string reward, int amount) => new()
    {
        ["id"] = id, ["description"] = $"QU_{counter}", ["reward_resource"] = new JArray(reward), ["reward_amount"] = new JArray(amount),
        ["goal_check"] = new JArray("CHECK_STATISTIC"), ["goal_context"] = new JArray("GLOBAL"), ["goal_parameter"] = new JArray(counter),
        ["goal_value"] = new JArray(target),
    };
}
