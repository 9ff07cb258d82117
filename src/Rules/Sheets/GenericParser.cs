using System.Globalization;
using System.Text.Json.Nodes;

namespace torvane.genericparser;

/// <summary>Converts a worksheet into a JSON object of rows. A column's name can begin with the type of its cells, such as "int-price".</summary>
public static class GenericParser
{
    private const int DeepestSheet = 16;

    private static readonly string[] Types =
        ["int", "bool", "date", "float", "list", "listfloat", "matrixfloat", "listint", "calc", "key"];

    public static string ParseSheetToString(string spreadsheetID, int sheetNumber) =>
        ParseSheetToObject(spreadsheetID, sheetNumber).ToJsonString(SheetFeed.Readable);

    public static JsonObject ParseSheetToObject(string spreadsheetID, int sheetNumber) =>
        Parse((spreadsheetID, sheetNumber), new Sheets([], []));

    /// <summary>Keeps track of the sheets. A cell of the type "calc" names another sheet, whose rows become the cell's value.</summary>
    /// <param name="Containing">The sheets whose "calc" cells lead to the current one, from the outermost on.</param>
    /// <param name="AlreadyParsed">All sheets that were read completely, since many cells may name the same one.</param>
    private sealed record Sheets((string, int)[] Containing, Dictionary<(string, int), JsonObject> AlreadyParsed);

    private static JsonObject Parse((string Spreadsheet, int Number) sheet, Sheets sheets)
    {
        var containing = sheets.Containing;
        if (containing.Contains(sheet)) throw new InvalidDataException($"Sheet {sheet} contains itself.");
        if (containing.Length == DeepestSheet)
            throw new InvalidDataException($"Sheet {sheet} lies within {containing.Length} others, but at most {DeepestSheet - 1} are allowed.");

        if (sheets.AlreadyParsed.TryGetValue(sheet, out var parsed)) return (JsonObject)parsed.DeepClone();

        var rows = new JsonObject();
        foreach (var row in SheetFeed.Rows(sheet.Spreadsheet, sheet.Number, "$ç"))
        {
            var (key, fields) = ParseRow(row, sheets with { Containing = [.. containing, sheet] });
            rows[key] = fields;
        }
        sheets.AlreadyParsed[sheet] = rows;
        return rows;
    }

    /// <summary>Reads a row. Its key is the cell of the "key-" column or, without such a column, the first text or date that isn't empty.</summary>
    private static (string Key, JsonObject Fields) ParseRow(JsonObject row, Sheets sheets)
    {
        var key = "";
        var fields = new JsonObject();
        foreach (var (member, cell) in row)
        {
            if (!member.Contains("gsx") || member.Contains("ignorefield")) continue;

            var name = member.Replace("gsx_", "");
            var text = SheetFeed.Text(cell);
            var type = Types.FirstOrDefault(type => name.StartsWith(type + "-", StringComparison.Ordinal));
            var field = type is null ? name : name[(type.Length + 1)..];
            var isEmptyList = type == "list" && text == "";
            if (!isEmptyList) fields[field] = ParseCell(type, text, sheets);
            var isTextOrDate = type is null or "date";
            if (type == "key" || key == "" && isTextOrDate) key = text;
        }
        return (key, fields);
    }

    private static JsonNode? ParseCell(string? type, string text, Sheets sheets) => type switch
    {
        "int" => LeadingNumber.Integer(text),
        "bool" => text.ToLowerInvariant() is "true" or "verdadero" or "si" or "sí",
        "date" => SecondsSince1970(text),
        "float" => LeadingNumber.Number(text),
        "list" => new JsonArray([.. text.Split(',').Select(piece => (JsonNode)piece.Trim())]),
        "listfloat" or "listint" => Numbers(text),
        "matrixfloat" => new JsonArray([.. text.Split("],[").Select(row => Numbers(row.Replace("[", "").Replace("]", "")))]),
        "calc" => Parse(SheetNamedIn(text), sheets),
        _ => text,
    };

    /// <summary>Reads a date in local time, such as "31/12/2026 9:30:00".</summary>
    private static long SecondsSince1970(string text) =>
        new DateTimeOffset(DateTime.ParseExact(text, "dd/MM/yyyy H:mm:ss", CultureInfo.InvariantCulture)).ToUnixTimeSeconds();

    private static JsonArray Numbers(string text) =>
        new([.. text.Split(',').Select(piece => (JsonNode?)LeadingNumber.Number(piece))]);

    private static (string, int) SheetNamedIn(string text) =>
        text.Split(',') is [var spreadsheet, var number, ..] && LeadingNumber.Integer(number) is { } sheet
            ? (spreadsheet, sheet)
            : throw new InvalidDataException($"Not a spreadsheet and the number of a sheet: \"{text}\"");
}
