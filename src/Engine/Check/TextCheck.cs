using System.Text.RegularExpressions;
using Newtonsoft.Json.Linq;

namespace Pax.Engine;

/// <summary>Checks that all languages have the same texts, with the same placeholders in each.</summary>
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
                {
                    report.Fault(file, text, Texts.Missing(text.Name, sheet.Name, otherFile));
                    continue;
                }
                var isPairComparedInOtherOrder = string.CompareOrdinal(file, otherFile) > 0;
                if (isPairComparedInOtherOrder) continue;
                var expected = PlaceholdersOf(text.Value);
                var found = PlaceholdersOf(other!);
                if (!expected.SetEquals(found))
                    report.Fault(otherFile, other!, $"{text.Name} of sheet {sheet.Name} has {List(found)}, but {List(expected)} in {file}");
            }
    }

    private static string List(SortedSet<string> placeholders) =>
        placeholders.Count == 0 ? "no placeholder" : string.Join(" and ", placeholders.Select(number => $"{{{number}}}"));

    private static SortedSet<string> PlaceholdersOf(JToken text) =>
        [.. Placeholder().Matches((string?)text ?? "").Select(match => match.Groups[1].Value)];

    /// <summary>A number in braces, with or without a format, as {0} or {1:N0}.</summary>
    [GeneratedRegex(@"\{(\d+)[^}]*\}")]
    private static partial Regex Placeholder();
}
