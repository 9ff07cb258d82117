using Pax.Engine;
using Torvane.Core;

namespace Torvane.Pax.Economy;

/// <summary>Where a goal is reached: the counter that it watches tells the room, the research or the menu.</summary>
public sealed class QuestPlaces(PaxUISystem screens, PaxGameStaticModel rows)
{
    public const string Adopted = "ADOPT_";
    private const string Stars = "_STARS", Healed = "_HEALED", Delivered = "_DELIVERED", Fed = "SHELTER_FOOD_";

    [Inject] private readonly ISolveService _solving = null!;
    [Inject] private readonly IPetScreens _animals = null!;
    [Inject] private readonly NextSteps _steps = null!;

    /// <summary>How to get there, and whether there is anything to be done for it now.</summary>
    /// <param name="IsOpen">For goals about certain animals: whether there is one now. Null for a way that is always open.</param>
    public sealed record Way(Action<QuestPlaces> Show, Func<NextSteps, bool> HasStep, Func<NextSteps, bool>? IsOpen = null);

    /// <summary>Leads the player there.</summary>
    public void Show(QuestController quest) => Show(CounterOf(quest));
    public void Show(string counter) => FindWay(counter, rows)?.Show(this);
    public bool HasStep(QuestController quest) => HasStep(CounterOf(quest));
    public bool HasStep(string counter) => FindWay(counter, rows)?.HasStep(_steps) == true;

    /// <summary>Whether the goal has an arrow that leads to its place.</summary>
    public bool HasWay(QuestController quest) => HasWay(CounterOf(quest));
    public bool HasWay(string counter) => FindWay(counter, rows) is { } way && way.IsOpen?.Invoke(_steps) != false;

    /// <summary>None for a counter that nobody knows the place of.</summary>
    public static Way? FindWay(string counter, PaxGameStaticModel rows)
    {
        if (FindRoom(counter, rows) is { } room)
        {
            var way = ToRoom(room);
            var row = rows.zones[room];
            return row.zoneType != PaxZonesConstants.WAREHOUSE_SHELF_TYPE || !counter.EndsWith(Delivered) ? way
                : way with { HasStep = steps => steps.IsPaperNeeded(row.documentId) && way.HasStep(steps) };
        }
        if (rows.GetInvestigation(counter) is not null)
            return new(places => places._solving.FocusOnInvestigation(counter), steps => steps.CanResearchThis(counter));
        return counter switch
        {
            "VETERINARIAN_HIRED" => new(places => places.Open("LawyersButton"), steps => steps.CanHire),
            PaxPrestigeService.BonusName => new(places => places.ShowRoomForStars(), steps => steps.FindRoomForStars() is not null),
            _ when counter.Contains("RESCUE") => new(places => places.ShowStrays(), steps => steps.CanHelpStray),
            _ when counter.StartsWith(Fed) => ToGuest(counter[Fed.Length..], ToRoom("FOOD_AREA")),
            _ when counter.StartsWith(Adopted) && counter[Adopted.Length..] is var kind => ToGuest(kind,
                new(places => places._animals.ShowPage(ePetsSubMenuType.ADOPTION), steps => steps.CanFindFamily(kind))),
            _ => null,
        };

        // Without such a guest, neither snacks nor families help: one has to be fetched first.
        static Way ToGuest(string kind, Way way) => new(places =>
        {
            if (places._steps.HasGuest(kind)) way.Show(places);
            else places._animals.ShowPage(ePetsSubMenuType.RESCUE);
        }, steps => steps.HasGuest(kind) && way.HasStep(steps), steps => steps.HasGuest(kind) || steps.HasStray(kind));
        static Way ToRoom(string id) => new(places => places.ShowRoom(id), steps => steps.CanDoSomethingIn(id));
    }

    /// <summary>Opens the room, with a piece of furniture chosen that can be paid.</summary>
    private void ShowRoom(string id) => _solving.FocusOnZone(id, _steps.FindFurniture(id));

    /// <summary>As long as nothing can be paid, one looks at all rooms.</summary>
    private void ShowRoomForStars()
    {
        if (_steps.FindRoomForStars() is { } room) ShowRoom(room.model.id);
        else Open("BuildingsButton");
    }

    private void ShowStrays()
    {
        if (_steps.FindStray() is { } stray) screens.OpenInstead(() => _animals.ShowStray(stray));
        else _animals.ShowPage(ePetsSubMenuType.RESCUE);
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
