using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>Checks that each zone with a category is a room, since the catalogue lists all zones with a category.</summary>
internal sealed class CatalogueCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var zone in report.RowsOf("zones"))
            if ((string?)zone.Value["category"] is { Length: > 0 } category && (string?)zone.Value["controllerType"] is null or "default")
                report.Refuse("zones", zone, "controllerType",
                    $"that of a room, as BaseRoom, since the category {category} puts it into the catalogue");
    }
}
