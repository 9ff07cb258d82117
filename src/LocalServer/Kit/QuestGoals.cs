using Newtonsoft.Json.Linq;

namespace Pax.LocalServer.Kit;

/// <summary>Reads the values that the goals of quests count. The client reads the same values in its QuestsSystem.</summary>
internal static class QuestGoals
{
    /// <summary>
    /// Returns the value from which each goal of a quest counts, if the quest opens now: the present one for goals with the context LOCAL, and 0 for
    /// all others.
    /// </summary>
    /// <param name="row">The row of the table "quests".</param>
    public static JArray ReadStartValues(Request request, JToken row)
    {
        var values = new JArray();
        var goals = row["goal_value"]?.Count() ?? 0;
        for (var goal = 0; goal < goals; goal++)
        {
            var countsFromNow = TextAt("goal_context", goal).Equals("LOCAL", StringComparison.OrdinalIgnoreCase);
            values.Add(countsFromNow ? ReadValue(request, TextAt("goal_check", goal), TextAt("goal_parameter", goal)) : 0);
        }
        return values;

        string TextAt(string column, int goal) => (string?)row[column]?.ElementAtOrDefault(goal) ?? "";
    }

    private static int ReadValue(Request request, string check, string parameter)
    {
        var account = request.Account;
        return check switch
        {
            "CHECK_RESOURCE_AMOUNT" => (int?)account.Resources[parameter] ?? 0,
            "CHECK_ARENA_LEVEL" => FindArena(request),
            "CHECK_BUILDING_LEVEL" => HighestLevel(account.RecordsOf("buildings").PropertyValues(), parameter),
            "CHECK_CHARACTER_LEVEL" => HighestLevel(
                account.RecordsOf("characters").PropertyValues().Append(account.RecordsOf("main_player")), parameter),
            "CHECK_RESOURCE_COLLECTION_AMOUNT" => Progress.Read(account, parameter + "_COLLECTED"),
            "CHECK_PROGRESS_AMOUNT" => Progress.Read(account, parameter),
            "CHECK_ITEM_QUANTITY" => account.RecordsOf("items").PropertyValues().Count(item => (string?)item["templateId"] == parameter),
            "CHECK_STATISTIC" => (int?)account.RecordsOf("statistics")[parameter]?["int_value"] ?? 0,
            _ => 0,
        };
    }

    /// <summary>Returns the index of the arena for the player's Elo rating; 0 if there is none.</summary>
    private static int FindArena(Request request)
    {
        var elo = (int?)request.Account.Player["elo"] ?? 0;
        var arenas = request.Table("arenas").PropertyValues().ToList();
        return Math.Max(0, arenas.FindLastIndex(arena => (int?)arena["min_elo"] <= elo && elo < (int?)arena["max_elo"]));
    }

    /// <summary>Returns the highest level among the records with this template, counted from 1 as players see it; 0 if there is none.</summary>
    private static int HighestLevel(IEnumerable<JToken> records, string template) => records
        .Where(record => (string?)record["templateId"] == template).Select(record => (int?)record["level"] ?? 0).DefaultIfEmpty(-1).Max() + 1;
}
