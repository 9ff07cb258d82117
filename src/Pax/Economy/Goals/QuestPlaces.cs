using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.Economy;

/// <summary>Where a goal is reached: the counter that it watches tells the room, the research or the menu.</summary>
public sealed class QuestPlaces(PaxUISystem screens, PaxGameStaticModel rows)
{
    private const string Stars = "_STARS", Healed = "_HEALED", Delivered = "_DELIVERED";

    [Inject] private readonly ISolveService _solving = null!;
    [Inject] private readonly IPetScreens _animals = null!;

    /// <summary>Leads the player there.</summary>
    public void Show(QuestController quest) => Show(quest.GetStaticModel().goal_parameter.At(0, ""));
    public void Show(string counter) => FindWay(counter, rows)?.Invoke(this);

    /// <summary>None for a counter that nobody knows the place of.</summary>
    public static Action<QuestPlaces>? FindWay(string counter, PaxGameStaticModel rows)
    {
        if (FindRoom(counter, rows) is { } room) return places => places._solving.FocusOnZone(room);
        if (rows.GetInvestigation(counter) is not null) return places => places._solving.FocusOnInvestigation(counter);
        return counter switch
        {
            "VETERINARIAN_HIRED" => places => places.Open("LawyersButton"),
            PaxPrestigeService.BonusName => places => places.Open("BuildingsButton"),
            _ when counter.Contains("RESCUE") => places => places._animals.ShowPage(ePetsSubMenuType.RESCUE),
            _ when counter.StartsWith("SHELTER_FOOD") => places => places._solving.FocusOnZone("FOOD_AREA"),
            _ when counter.StartsWith("ADOPT_") => places => places._animals.ShowPage(ePetsSubMenuType.ADOPTION),
            _ => null,
        };
    }

    /// <summary>
    /// "RAY_HEALED" counts what the hearing rooms do, "MEDICINES_DELIVERED" what comes from the shelf of letters. Snacks come to where
    /// guests eat them: that makes room for more.
    /// </summary>
    private static string? FindRoom(string counter, PaxGameStaticModel rows)
    {
        var id = counter.EndsWith(Healed) ? counter.Replace(Healed, "_01") : counter.Replace(Stars, "");
        var paper = counter.Replace(Delivered, "");
        return rows.zones.ContainsKey(id) ? id : FindOne(PaxZonesConstants.SHELTER_AREA_TYPE) ?? FindOne(PaxZonesConstants.WAREHOUSE_SHELF_TYPE);

        string? FindOne(string type) =>
            rows.zones.FirstOrDefault(zone => zone.Value.zoneType == type && zone.Value.documentId == paper).Key;
    }

    private void Open(string button) => screens.OpenInstead(() => screens.Open(button));
}
