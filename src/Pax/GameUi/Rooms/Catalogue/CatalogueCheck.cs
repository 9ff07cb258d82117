using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.GameUi;

/// <summary>Whatever the catalogue offers has its place in the city.</summary>
internal sealed class CatalogueCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var row in TablesCheck.RowsOf(report, "zones"))
            if ((string?)row.Value["category"] is { Length: > 0 } && LindenStreet.Plots.All(plot => plot.Id != row.Name))
                report.Fault("tables/zones.json", row, $"{row.Name} is in the catalogue, but nowhere in the city");
    }
}
