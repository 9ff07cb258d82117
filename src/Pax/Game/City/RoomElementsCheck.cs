using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Torvane.Pax.Game.City;

/// <summary>Whatever furniture a room offers can be seen in it, not inside another piece, and each of its levels has a look.</summary>
internal sealed class RoomElementsCheck : IContentCheck
{
    private const string Zones = "tables/zones.json";

    public void Run(ContentReport report)
    {
        ZoneLooks.Register(report.World.Templates);
        var scene = report.World.Scenes.Load("Looks", _ => { });
        foreach (var zone in TablesCheck.RowsOf(report, "zones"))
        {
            if (LindenStreet.Plots.FirstOrDefault(plot => plot.Id == zone.Name) is not { } plot)
            {
                report.Fault(Zones, zone, $"The city has no {zone.Name}: {nameof(LindenStreet)}.cs gives each its ground");
                continue;
            }
            if ((int?)TablesCheck.TextsOf(zone.Value["visualLevels"]).FirstOrDefault() is not (> 1 and <= ZoneLooks.Finest + 1))
                report.Fault(Zones, zone, $"{plot.Id} has {ZoneLooks.Finest} looks besides the one for sale");
            var look = report.World.Templates.Make($"{ZoneLooks.Folder}/{plot.Id}_{ZoneLooks.Finest:00}", scene)!;
            foreach (var element in ElementsOf(report, zone.Value).Distinct())
                if (!IsSeen(element, plot, look)) report.Fault(
                    Zones, zone, $"{plot.Id} has nothing to see for {element}: {nameof(Rooms)}.cs puts furniture into rooms");
            foreach (var (thing, other) in Interior.FindStuck(look))
                report.Fault(Zones, zone, $"{thing} stands inside {other}: {nameof(Rooms)}.cs says where");
        }
        scene.Destroy();
    }

    private static IEnumerable<string> ElementsOf(ContentReport report, JToken zone) =>
        from tier in TablesCheck.TextsOf(zone["improvementTiers"])
        from improvement in TablesCheck.TextsOf(report.Read("tables/improvementTiers.json")?[(string)tier!]?["improvements"])
        select (string?)report.Read("tables/improvements.json")?[(string)improvement!]?["roomElementId"] ?? "";

    /// <summary>Chairs and parts of a room stand beside its look, and what comes with the room is the room itself.</summary>
    private static bool IsSeen(string element, Plot plot, SceneObject look) =>
        element is "" or "FITTED" or PaxZoneElementsSubController.ADD_SLOT
        || element.StartsWith(PaxZoneElementsSubController.BUILD_ZONE, StringComparison.Ordinal)
        || LindenStreet.PartsOf(plot).Any(part => part.Id == element)
        || look.FindChild($"{element}/{Interior.Built}") is not null;
}
