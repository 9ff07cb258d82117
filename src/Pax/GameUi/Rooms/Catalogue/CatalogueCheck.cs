using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>Checks that each zone with a category is a room, since the catalogue lists all zones with a category.</summary>
internal sealed class CatalogueCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        foreach (var zone in report.RowsOf("zones"))
        {
            var category = (string?)zone.Value["category"];
            var isInCatalogue = !string.IsNullOrEmpty(category);
            var isRoom = (string?)zone.Value["controllerType"] is not (null or "default");
            if (isInCatalogue && !isRoom)
                report.Refuse("zones", zone, "controllerType",
                    $"that of a room, as BaseRoom, since the category {category} puts it into the catalogue");
        }
    }
}
