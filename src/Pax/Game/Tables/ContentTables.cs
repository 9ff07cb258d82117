using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pax.Engine;
using torvane.json;
using Torvane.Online;

namespace Torvane.Pax.Game;

/// <summary>Reads tables for the checks of content, and reports wrong cells, all in the same words.</summary>
internal static class ContentTables
{
    /// <summary>The rows of a table, named by their ids. Empty if there is no such table.</summary>
    public static IEnumerable<JProperty> RowsOf(this ContentReport report, string table) =>
        report.Read(FileOf(table)) is JObject rows ? rows.Properties().Where(row => row.Value is JObject) : [];

    /// <summary>The values in a cell: the elements if it contains a list, otherwise its single value. Empty for null.</summary>
    public static IEnumerable<JToken> ValuesIn(JToken? cell)
    {
        if (cell is null) return [];
        return cell is JArray list ? list.AsEnumerable() : [cell];
    }

    /// <summary>All tables, read as the game reads them.</summary>
    public static PaxGameStaticModel LoadTables(this ContentReport report)
    {
        var json = new JsonSystem();
        var tables = new PaxGameStaticModel(report.World, json, new SilentAnalytics());
        foreach (var file in report.Content.FilesIn("tables", "*.json"))
            json.PopulateObject($"{{\"{Path.GetFileNameWithoutExtension(file)}\":{report.Content.ReadText(file)}}}", tables);
        return tables;
    }

    /// <summary>Reports a fault, with the line in the table's file at which the row or cell stands.</summary>
    public static void FaultIn(this ContentReport report, string table, JToken at, string what) =>
        report.Fault(FileOf(table), at, what);

    /// <summary>Reports a wrong cell, or a missing one: "maxLevel of GARDEN is 0, but must be at least 1".</summary>
    public static void Refuse(this ContentReport report, string table, JProperty row, string column, string allowed)
    {
        if (row.Value[column] is { } cell) report.Refuse(table, cell, allowed);
        else report.FaultIn(table, row, $"{column} of {row.Name} is missing, but must be {allowed}");
    }

    /// <summary>Reports a wrong value: a whole cell, or one element of a cell that contains a list.</summary>
    public static void Refuse(this ContentReport report, string table, JToken value, string allowed) =>
        report.FaultIn(table, value, $"{NameOf(value)} is {ToShortText(value)}, but must be {allowed}");

    /// <summary>Reports a value that names something missing, such as a picture. All cells that name the same thing become one fault.</summary>
    public static void FaultOfMissing(this ContentReport report, string table, JToken value, string what) =>
        report.Fault($"{FileOf(table)}:{ContentReport.LineOf(value)}: {NameOf(value)}", what);

    /// <summary>Reports lists of a row that have different lengths, though their elements belong together.</summary>
    public static void CheckLengths(this ContentReport report, string table, JProperty row, params string[] columns)
    {
        var lengths = columns.Select(column => ValuesIn(row.Value[column]).Count()).ToList();
        if (lengths.Distinct().Count() > 1)
            report.FaultIn(table, row,
                $"{string.Join(", ", columns)} of {row.Name} must be equally long, but have {string.Join(", ", lengths)} elements");
    }

    /// <summary>Returns where a value stands in its table, such as "zonesRequired[0] of GARDEN".</summary>
    public static string NameOf(JToken value)
    {
        var names = value.AncestorsAndSelf().OfType<JProperty>().Reverse().Select(property => property.Name).ToList();
        var row = names[0];
        if (names.Count == 1) return row;
        var place = value.Parent is JArray list ? $"[{list.IndexOf(value)}]" : "";
        return $"{string.Join('.', names[1..])}{place} of {row}";
    }

    private static string ToShortText(JToken value)
    {
        const int longest = 60;
        var text = value.Type is JTokenType.String ? $"{value}" : value.ToString(Formatting.None);
        if (text == "") return "empty";
        return text.Length <= longest ? text : $"{text[..longest]}…";
    }

    private static string FileOf(string table) => $"tables/{table}.json";
}
