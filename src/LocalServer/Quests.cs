using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

internal static class Quests
{
    /// <summary>Gives the player each group that begins by itself. All its quests are known, only the first are open.</summary>
    public static void AddGroups(Request request)
    {
        var (groups, quests) = (request.Account.RecordsOf("questGroups"), request.Account.RecordsOf("quests"));
        foreach (var (id, group) in (JObject)request.Tables["questGroups"]!)
        {
            if (groups.ContainsKey(id) || (bool?)group!["active_on_register"] != true) continue;
            var ids = group["quests"]!.Values<string>().ToList();
            groups[id] = new JObject
            {
                ["id"] = id,
                ["template_id"] = id,
                ["start_date"] = request.Now,
                ["end_date"] = group["end_date"],
                ["quests"] = new JArray(ids.Take((int)group["active_quests"]!)),
            };
            foreach (var quest in ids) quests[quest!] = NewQuest(quest!, request);
        }
    }

    /// <summary>Each list has an entry for each goal.</summary>
    private static JObject NewQuest(string id, Request request)
    {
        var goals = request.Tables["quests"]![id]!["goal_value"]!;
        return new JObject
        {
            ["id"] = id,
            ["template_id"] = id,
            ["start_time"] = request.Now,
            ["progress"] = new JArray(goals.Select(_ => 0)),
            ["visual_progress"] = new JArray(goals.Select(goal => $"0/{goal}")),
            ["goal_start_amount"] = new JArray(goals.Select(_ => 0)),
            ["goal_completed"] = new JArray(goals.Select(_ => false)),
        };
    }
}
