using Autofac;
using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>Checks that each type of people has a <see cref="PeopleMind"/> in a module, and that each employee has a model and portraits.</summary>
internal sealed class StaffCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        using var features = GameModule.BuildAll();
        var types = features.Resolve<IEnumerable<PeopleMind>>().Select(mind => $"{mind.Type}").ToHashSet();
        foreach (var row in report.RowsOf("people"))
        {
            if ((string?)row.Value["type"] is not { } type) continue;
            if (!types.Contains(type))
                report.Refuse("people", row, "type", $"one with a {nameof(PeopleMind)} in a module: {string.Join(", ", types.Order())}");
            else if (row.Value.Value<bool?>("isEmployee") == true) CheckLooks(report, row, Enum.Parse<ePaxPeopleType>(type));
        }
    }

    private static void CheckLooks(ContentReport report, JProperty row, ePaxPeopleType type)
    {
        if (!PeopleLooks.Has(type, 1))
        {
            var types = Enum.GetValues<ePaxPeopleType>().Where(other => PeopleLooks.Has(other, 1));
            report.Refuse("people", row, "type",
                $"one with a model in {nameof(PeopleLooks)}.cs, since isEmployee is true: {string.Join(", ", types)}");
            return;
        }
        // With a visualSuffix all of them look alike, and the prefix is the name of their only portrait.
        var prefix = (string?)row.Value["portraitIconPrefix"] ?? "";
        string[] portraits = (string?)row.Value["visualSuffix"] is { Length: > 0 } ? [prefix]
            : [.. Enumerable.Range(1, 99).TakeWhile(look => PeopleLooks.Has(type, look)).Select(look => $"{prefix}{look:00}")];
        var missing = portraits.Where(report.LacksPicture).ToList();
        if (missing.Count > 0)
            report.FaultIn("people", row,
                $"portraitIconPrefix of {row.Name} needs these pictures in pictures/ or its names.json: {string.Join(", ", missing)}");
    }
}
