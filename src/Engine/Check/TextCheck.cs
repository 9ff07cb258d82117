using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

namespace Pax.Engine;

/// <summary>Each language says everything that any other says, with the same places for numbers and names.</summary>
internal sealed partial class TextCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        var languages = report.Content.FilesIn("texts", "*.json")
            .Select(file => (File: file, Sheets: report.Read(file) as JObject))
            .Where(language => language.Sheets is not null).ToList();
        foreach (var (file, sheets) in languages)
            foreach (var (otherFile, otherSheets) in languages)
                if (file != otherFile) Compare(report, file, sheets!, otherFile, otherSheets!);
    }

    private static void Compare(ContentReport report, string file, JObject sheets, string otherFile, JObject otherSheets)
    {
        foreach (var sheet in sheets.Properties())
            foreach (var text in (sheet.Value as JObject)?.Properties() ?? [])
            {
                var other = (otherSheets[sheet.Name] as JObject)?[text.Name];
                if (string.IsNullOrWhiteSpace((string?)other))
                    report.Fault(file, text, Texts.Missing(text.Name, sheet.Name, otherFile));
                else if (string.CompareOrdinal(file, otherFile) < 0 && !PlacesOf(text.Value).SetEquals(PlacesOf(other!)))
                    report.Fault(otherFile, other!, $"{text.Name} has other places {{0}} than in {file}");
            }
    }

    private static HashSet<string> PlacesOf(JToken text) =>
        [.. Place().Matches((string)text!).Select(match => match.Groups[1].Value)];

    [GeneratedRegex(@"\{(\d+)[^}]*\}")]
    private static partial Regex Place();
}
