using System.Text.Json.Nodes;

namespace torvane.gachaparser;

/// <summary>Converts a worksheet of chests and one of prize categories into the JSON that <see cref="gacha.GachaController"/> loads.</summary>
public static class GachaParser
{
    /// <summary>Returns the JSON for the first two worksheets. The parameter <paramref name="firstPage"/> has no effect.</summary>
    public static string ParseExcelGachasStd(string spreadsheetID, int firstPage) => ParseExcelToJsonString(spreadsheetID);

    public static string ParseExcelToJsonString(string spreadsheetID, int prizesSheetID = 1, int categorySheetID = 2)
    {
        var categories = new JsonObject();
        foreach (var row in SheetFeed.Rows(spreadsheetID, categorySheetID, signsToReplace: "$"))
            Append(categories, Text(row, "category"), new() { ["type"] = Text(row, "type"), ["json"] = Text(row, "json") });

        var gachas = new JsonObject();
        foreach (var row in SheetFeed.Rows(spreadsheetID, prizesSheetID, signsToReplace: "$"))
            Append(gachas, Text(row, "roulettename"), Chest(row));

        return new JsonObject { ["categories"] = categories, ["gachas"] = gachas }.ToJsonString(SheetFeed.Readable);
    }

    private static void Append(JsonObject lists, string name, JsonObject entry)
    {
        if (lists[name] is not JsonArray list) lists[name] = list = [];
        list.Add(entry);
    }

    private static string Text(JsonObject row, string column) => SheetFeed.Text(row["gsx_" + column]);

    private static JsonObject Chest(JsonObject row) => new()
    {
        ["id"] = Text(row, "name"),
        ["prizes"] = Prizes(row),
        ["force_total_columns"] = new JsonArray(
            [.. Text(row, "forcetotalcolumns").Split(',').Select(column => (JsonNode?)LeadingNumber.Integer(column))]),
        ["weight"] = Integer(row, "weight"),
        ["force_total"] = Integer(row, "forcetotal"),
    };

    private static int Integer(JsonObject row, string column) => LeadingNumber.Integer(Text(row, column)) ?? 0;

    private static JsonArray Prizes(JsonObject row)
    {
        JsonArray prizes = [];
        for (var number = 1; row.ContainsKey($"gsx_prize{number}") && Text(row, $"prize{number}") != "empty"; number++)
            prizes.Add(new JsonObject
            {
                ["category"] = Text(row, $"prize{number}"),
                ["force_qty"] = Text(row, $"forceqty{number}"),
                ["hightlight"] = Text(row, $"hightlight{number}") == "Yes",
                ["qty"] = Integer(row, $"qty{number}"),
                ["probability"] = row.ContainsKey($"gsx_probability{number}")
                    ? LeadingNumber.Number(Text(row, $"probability{number}"))
                    : 1,
            });
        return prizes;
    }
}
