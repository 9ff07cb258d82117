using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>
/// Checks the tables of cases: clients bring no case before the player can build its office, and lists that belong together have the same length.
/// </summary>
internal sealed class TreatmentsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        CheckLengths(report, "treatmentGroups", "treatmentConfigs", "weights");
        CheckLengths(report, "treatmentConfigs", "materialIds", "minAmounts", "maxAmounts");
        var configs = RowsById(report, "treatmentConfigs");
        var firstLevel = 1;
        foreach (var group in TablesCheck.RowsOf(report, "treatmentGroups").OrderBy(LastLevelOf))
        {
            foreach (var configId in TablesCheck.TextsOf(group.Value["treatmentConfigs"]))
            {
                if ((string?)configs.GetValueOrDefault(configId.ToString())?["treatmentId"] is not { } treatmentId) continue;
                var officeLevel = FindReputationForOffice(report, treatmentId);
                if (officeLevel > firstLevel)
                    report.Fault("tables/treatmentGroups.json", configId,
                        $"treatmentConfigs of {group.Name}: clients bring {configId} from reputation {firstLevel}, "
                            + $"but its office can't be built before reputation {officeLevel}");
            }
            firstLevel = LastLevelOf(group) + 1;
        }
    }

    /// <summary>The highest reputation level at which clients bring the cases of this group.</summary>
    private static int LastLevelOf(JProperty group) => (int?)group.Value["maxVisualReputationLevel"] ?? 1;

    private static void CheckLengths(ContentReport report, string table, params string[] columns)
    {
        foreach (var row in TablesCheck.RowsOf(report, table))
            if (columns.Select(column => TablesCheck.TextsOf(row.Value[column]).Count()).Distinct().Count() > 1)
                report.Fault(
                    $"tables/{table}.json", row, $"{string.Join(", ", columns)} of {row.Name} must have the same length");
    }

    /// <summary>The lowest reputation level at which the player can build an office for this kind of case.</summary>
    private static int FindReputationForOffice(ContentReport report, string treatmentId)
    {
        var zones = RowsById(report, "zones");
        var research = RowsById(report, "investigations");
        return zones.Where(zone => (string?)zone.Value["procedureType"] == treatmentId)
            .Select(zone => FindReputationFor(zone.Key, 1, [])).DefaultIfEmpty(int.MaxValue).Min();

        // Calls itself for the rooms that this room requires. Rooms that were visited already are skipped, in case two require each other.
        int FindReputationFor(string roomId, int roomLevel, HashSet<string> visited)
        {
            if (!zones.TryGetValue(roomId, out var room) || !visited.Add(roomId)) return 1;
            var reputation = 1;
            for (var i = 0; i < roomLevel; i++)
            {
                if (At(room, "investigationsRequired", i) is { } id && research.TryGetValue((string?)id ?? "", out var investigation))
                    reputation = Math.Max(reputation, (int?)At(investigation, "requiredReputationLevel", 0) ?? 1);
                if (At(room, "zonesRequired", i) is not { } requiredRoom) continue;
                var requiredLevel = (int?)At(room, "zoneLevelsRequired", i) ?? 0;
                reputation = Math.Max(reputation, FindReputationFor((string?)requiredRoom ?? "", requiredLevel, visited));
            }
            return reputation;
        }
    }

    private static Dictionary<string, JToken> RowsById(ContentReport report, string table) =>
        TablesCheck.RowsOf(report, table).ToDictionary(row => row.Name, row => row.Value);

    private static JToken? At(JToken row, string column, int index) => TablesCheck.TextsOf(row[column]).ElementAtOrDefault(index);
}
