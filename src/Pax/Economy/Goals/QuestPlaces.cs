using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.Economy;

/// <summary>Where a goal is reached: the counter that it watches tells the room, the research or the menu.</summary>
public sealed class QuestPlaces(PaxUISystem screens, PaxGameStaticModel rows)
{
    private const string Stars = "_STARS", Healed = "_HEALED", Delivered = "_DELIVERED", Adopted = "ADOPT_";

    [Inject] private readonly ISolveService _solving = null!;
    [Inject] private readonly IPetScreens _animals = null!;
    [Inject] private readonly NextSteps _steps = null!;

    /// <summary>How to get there, and whether there is anything to be done for it now.</summary>
    public sealed record Way(Action<QuestPlaces> Show, Func<NextSteps, bool> HasStep);

    /// <summary>Leads the player there.</summary>
    public void Show(QuestController quest) => Show(CounterOf(quest));
    public void Show(string counter) => FindWay(counter, rows)?.Show(this);
    public bool HasStep(QuestController quest) => FindWay(CounterOf(quest), rows)?.HasStep(_steps) == true;

    /// <summary>None for a counter that nobody knows the place of.</summary>
    public static Way? FindWay(string counter, PaxGameStaticModel rows)
    {
        if (FindRoom(counter, rows) is { } room) return ToRoom(room);
        if (rows.GetInvestigation(counter) is not null)
            return new(places => places._solving.FocusOnInvestigation(counter), steps => steps.CanResearchThis(counter));
        return counter switch
        {
            "VETERINARIAN_HIRED" => new(places => places.Open("LawyersButton"), steps => steps.CanHire),
            PaxPrestigeService.BonusName => new(places => places.Open("BuildingsButton"), steps => steps.CanImproveAnyRoom),
            _ when counter.Contains("RESCUE") =>
                new(places => places._animals.ShowPage(ePetsSubMenuType.RESCUE), steps => steps.CanHelpStray),
            _ when counter.StartsWith("SHELTER_FOOD") => ToRoom("FOOD_AREA"),
            _ when counter.StartsWith(Adopted) => new(places => places._animals.ShowPage(ePetsSubMenuType.ADOPTION),
                steps => steps.CanFindFamily(Enum.TryParse(counter[Adopted.Length..], out ePetType type) ? type : null)),
            _ => null,
        };

        static Way ToRoom(string id) => new(places => places._solving.FocusOnZone(id), steps => steps.CanDoSomethingIn(id));
    }

    /// <summary>
    /// "RAY_HEALED" counts what the hearing rooms do, "MEDICINES_DELIVERED" what comes from the shelf of letters. Snacks come to where
    /// guests eat them: that makes room for more.
    /// </summary>
    private static string? FindRoom(string counter, PaxGameStaticModel rows)
    {
        var id = counter.EndsWith(Healed) ? counter.Replace(Healed, "_01") : counter.Replace(Stars, "");
        var paper = counter.Replace(Delivered, "");
        return rows.zones.ContainsKey(id) ? id
            : FindOne(PaxZonesConstants.SHELTER_AREA_TYPE) ?? FindOne(PaxZonesConstants.WAREHOUSE_SHELF_TYPE);

        string? FindOne(string type) =>
            rows.zones.FirstOrDefault(zone => zone.Value.zoneType == type && zone.Value.documentId == paper).Key;
    }

    private static string CounterOf(QuestController quest) => quest.GetStaticModel().goal_parameter.At(0, "");
    private void Open(string button) => screens.OpenInstead(() => screens.Open(button));
}
