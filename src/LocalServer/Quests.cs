using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

internal static class Quests
{
    /// <summary>
    /// Gives the player each group that begins by itself. All its quests are known, only the first are open. What designers add
    /// to a group later joins it.
    /// </summary>
    public static void AddGroups(Request request)
    {
        var (groups, quests) = (request.Account.RecordsOf("questGroups"), request.Account.RecordsOf("quests"));
        foreach (var (id, group) in request.Table("questGroups"))
        {
            if (!groups.ContainsKey(id) && (bool?)group!["active_on_register"] != true) continue;
            groups[id] ??= new JObject
            {
                ["id"] = id,
                ["template_id"] = id,
                ["start_date"] = request.Now,
                ["end_date"] = group!["end_date"],
                ["quests"] = new JArray(),
            };
            var open = (JArray)groups[id]!["quests"]!;
            var most = (int?)group!["active_quests"] ?? 0;
            foreach (var quest in group["quests"]?.Values<string>() ?? [])
            {
                if (quests.ContainsKey(quest!) || request.Table("quests")[quest!] is not { } row) continue;
                quests[quest!] = NewQuest(quest!, row, request.Now);
                if (open.Count < most) open.Add(quest!);
            }
        }
    }

    /// <summary>Each list has an entry for each goal.</summary>
    private static JObject NewQuest(string id, JToken row, int now)
    {
        var goals = row["goal_value"] ?? new JArray();
        return new JObject
        {
            ["id"] = id,
            ["template_id"] = id,
            ["start_time"] = now,
            ["progress"] = new JArray(goals.Select(_ => 0)),
            ["visual_progress"] = new JArray(goals.Select(goal => $"0/{goal}")),
            ["goal_start_amount"] = new JArray(goals.Select(_ => 0)),
            ["goal_completed"] = new JArray(goals.Select(_ => false)),
        };
    }
}
