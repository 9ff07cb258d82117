using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>Nobody comes with a case whose office can't be built yet, and lists that run side by side are equally long.</summary>
internal sealed class TreatmentsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        CheckLengths(report, "treatmentGroups", "treatmentConfigs", "weights");
        CheckLengths(report, "treatmentConfigs", "materialIds", "minAmounts", "maxAmounts");
        var cases = RowsById(report, "treatmentConfigs");
        var since = 1;
        foreach (var group in TablesCheck.RowsOf(report, "treatmentGroups").OrderBy(LastLevelOf))
        {
            foreach (var name in TablesCheck.TextsOf(group.Value["treatmentConfigs"]))
                if ((string?)cases.GetValueOrDefault(name.ToString())?["treatmentId"] is { } kind
                    && ReputationForKind(report, kind) is var needed && needed > since)
                    report.Fault("tables/treatmentGroups.json", name,
                        $"{group.Name} has the case {name} from reputation {since}, "
                            + $"and its office can't be built before {needed}");
            since = LastLevelOf(group) + 1;
        }
    }

    private static int LastLevelOf(JProperty group) => (int?)group.Value["maxVisualReputationLevel"] ?? 1;

    private static void CheckLengths(ContentReport report, string table, params string[] lists)
    {
        foreach (var row in TablesCheck.RowsOf(report, table))
            if (lists.Select(list => TablesCheck.TextsOf(row.Value[list]).Count()).Distinct().Count() > 1)
                report.Fault(
                    $"tables/{table}.json", row, $"{row.Name} has lists of different length: {string.Join(", ", lists)}");
    }

    private static int ReputationForKind(ContentReport report, string kind)
    {
        var zones = RowsById(report, "zones");
        var research = RowsById(report, "investigations");
        return zones.Where(zone => (string?)zone.Value["procedureType"] == kind)
            .Select(zone => ReputationFor(zone.Key, 1, [])).DefaultIfEmpty(int.MaxValue).Min();

        // What a room waits for may wait for something itself.
        int ReputationFor(string room, int level, HashSet<string> known)
        {
            if (!zones.TryGetValue(room, out var row) || !known.Add(room)) return 1;
            var reputation = 1;
            for (var i = 0; i < level; i++)
            {
                if (At(row, "investigationsRequired", i) is { } id && research.TryGetValue((string?)id ?? "", out var found))
                    reputation = Math.Max(reputation, (int?)At(found, "requiredReputationLevel", 0) ?? 1);
                if (At(row, "zonesRequired", i) is { } other)
                    reputation = Math.Max(
                        reputation, ReputationFor((string?)other ?? "", (int?)At(row, "zoneLevelsRequired", i) ?? 0, known));
            }
            return reputation;
        }
    }

    private static Dictionary<string, JToken> RowsById(ContentReport report, string table) =>
        TablesCheck.RowsOf(report, table).ToDictionary(row => row.Name, row => row.Value);

    private static JToken? At(JToken row, string list, int index) => TablesCheck.TextsOf(row[list]).ElementAtOrDefault(index);
}
