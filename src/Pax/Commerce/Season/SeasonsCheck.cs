using Autofac;
using Pax.Engine;

namespace Torvane.Pax.Commerce;

/// <summary>A season's prizes are for the pass where their place says so, and somebody leads each of its cases.</summary>
internal sealed class SeasonsCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var season in TablesCheck.RowsOf(report, "seasons"))
            foreach (var (place, flag) in TablesCheck.TextsOf(season.Value["is_premium_prize"]).Index())
                if (SeasonPrizeModel.FindFault(place, (bool)flag) is { } fault)
                    report.Fault("tables/seasons.json", flag, $"{season.Name}, prize {place}: {fault}");

        using var features = GameModule.BuildAll();
        var kinds = features.Resolve<IEnumerable<CaseKind>>().Select(kind => kind.Name).ToHashSet();
        foreach (var row in TablesCheck.RowsOf(report, "cases"))
            if (row.Value["Controller"] is { } kind && !kinds.Contains((string)kind!))
                report.Fault("tables/cases.json", kind, $"{row.Name} has the unknown Controller {kind}: no module has a {nameof(CaseKind)} for it");
    }
}
