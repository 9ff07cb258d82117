using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.GameUi;

/// <summary>Whatever the catalogue offers has its place in the city.</summary>
internal sealed class CatalogueCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var row in TablesCheck.RowsOf(report, "zones").Where(row => (string?)row.Value["category"] is { Length: > 0 }))
        {
            if (LindenStreet.Plots.All(plot => plot.Id != row.Name))
                report.Fault("tables/zones.json", row, $"{row.Name} is in the catalogue, but nowhere in the city");
            if ((string?)row.Value["controllerType"] is null or "default")
                report.Fault("tables/zones.json", row, $"{row.Name} is in the catalogue, but no room");
        }
    }
}
