using Autofac;
using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>Whoever the tables name knows what to do, and staff have looks, each with its portrait.</summary>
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
                report.Fault(File, row, $"{row.Name} is a {type}, and no module has a {nameof(PeopleMind)} for those");
            else if (row.Value.Value<bool?>("isEmployee") == true) CheckLooks(report, row, Enum.Parse<ePaxPeopleType>(type));
        }
    }

    private static void CheckLooks(ContentReport report, JProperty row, ePaxPeopleType type)
    {
        if (!PeopleLooks.Has(type, 1))
            report.Fault(File, row, $"{row.Name} is a {type}, and {nameof(PeopleLooks)} has no looks for those");
        var portrait = (string?)row.Value["portraitIconPrefix"] ?? "";
        var hasOneLook = (string?)row.Value["visualSuffix"] is { Length: > 0 };
        for (var look = 1; PeopleLooks.Has(type, look) && (look == 1 || !hasOneLook); look++)
            if (portrait + (hasOneLook ? "" : $"{look:00}") is var name && report.LacksPicture(name))
                report.Fault(File, row, Pictures.Missing(name));
    }
}
