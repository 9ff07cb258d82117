using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace torvane;

/// <summary>Worksheets as the spreadsheet service publishes them. The tool that reads them sets the address once.</summary>
public static class SheetFeed
{
    internal static readonly JsonSerializerOptions Readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>Where the service lists its feeds. Nothing is ever fetched from elsewhere.</summary>
    public static Uri? Address { get; set; }

    public static TimeSpan TimeLimit { get; set; } = TimeSpan.FromSeconds(30);

    /// <summary>One object a row. The signs given read as "_" wherever they stand, in cells too.</summary>
    internal static IEnumerable<JsonObject> Rows(string spreadsheet, int sheet, string signs)
    {
        var text = Fetch(spreadsheet, sheet);
        foreach (var sign in signs) text = text.Replace(sign, '_');
        var rows = JsonNode.Parse(text)?["feed"]?["entry"];
        if (rows is null) throw new InvalidDataException($"Sheet {sheet} of {spreadsheet} is no feed.");
        return rows.AsArray().OfType<JsonObject>();
    }

    private static string Fetch(string spreadsheet, int sheet)
    {
        if (Address is null) throw new InvalidOperationException("The spreadsheet service has no address.");
        if (spreadsheet.Trim('.') == "") throw new InvalidDataException($"Not a spreadsheet: \"{spreadsheet}\"");

        // A redirection could lead to another host.
        using var client = new HttpClient(new HttpClientHandler { AllowAutoRedirect = false }) { Timeout = TimeLimit };
        var feed = $"{Address.AbsoluteUri.TrimEnd('/')}/{Uri.EscapeDataString(spreadsheet)}/{sheet}/public/values?alt=json";
        return client.GetStringAsync(feed).GetAwaiter().GetResult();
    }

    internal static string Text(JsonNode? cell) =>
        cell?["_t"]?.ToString() ?? throw new InvalidDataException("A row lacks a cell that it needs.");
}
