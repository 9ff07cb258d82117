using Autofac;
using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>Checks that a <see cref="PeopleMind"/> exists for each type in the people table, and that employees have looks with portraits.</summary>
internal sealed class StaffCheck : IContentCheck
{
    private const string File = "tables/people.json";

    public void Run(ContentReport report)
    {
        using var features = GameModule.BuildAll();
        var minds = features.Resolve<IEnumerable<PeopleMind>>().Select(mind => $"{mind.Type}").ToHashSet();
        foreach (var row in TablesCheck.RowsOf(report, "people"))
        {
            if ((string?)row.Value["type"] is not { } type) continue;
            if (!minds.Contains(type))
                report.Fault(File, row, $"{row.Name} has the type {type}, for which no module registers a {nameof(PeopleMind)}");
            else if (row.Value.Value<bool?>("isEmployee") == true) CheckLooks(report, row, Enum.Parse<ePaxPeopleType>(type));
        }
    }

    private static void CheckLooks(ContentReport report, JProperty row, ePaxPeopleType type)
    {
        if (!PeopleLooks.Has(type, 1))
        {
            report.Fault(File, row, $"{row.Name} has the type {type}, for which {nameof(PeopleLooks)} has no looks");
            return;
        }
        var portrait = (string?)row.Value["portraitIconPrefix"] ?? "";
        var hasOneLook = (string?)row.Value["visualSuffix"] is { Length: > 0 };
        if (hasOneLook)
        {
            CheckPortrait(report, row, portrait);
            return;
        }
        for (var look = 1; PeopleLooks.Has(type, look); look++) CheckPortrait(report, row, $"{portrait}{look:00}");
    }

    private static void CheckPortrait(ContentReport report, JProperty row, string picture)
    {
        if (report.LacksPicture(picture)) report.Fault(File, row, Pictures.Missing(picture));
    }
}
