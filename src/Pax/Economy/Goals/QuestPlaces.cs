using Pax.Engine;
using Torvane.Core;
using Torvane.Pax.GameUi;

namespace Torvane.Pax.Economy;

/// <summary>Where a goal is reached: the counter that it watches tells the room, the research or the menu.</summary>
public sealed class QuestPlaces(PaxUISystem screens, PaxGameStaticModel rows, IZonesSystem zones)
{
    private const string Stars = "_STARS", Healed = "_HEALED", Delivered = "_DELIVERED";

    [Inject] private readonly ISolveService _solving = null!;
    [Inject] private readonly PetsMenuController _animals = null!;

    /// <summary>Leads the player there.</summary>
    public void Show(QuestController quest) => FindWay(quest.GetStaticModel().goal_parameter.At(0, ""))?.Invoke();

    /// <summary>None for a counter that nobody knows the place of.</summary>
    public Action? FindWay(string counter)
    {
        if (FindRoom(counter) is { } room) return () => _solving.FocusOnZone(room);
        if (rows.GetInvestigation(counter) is not null) return () => _solving.FocusOnInvestigation(counter);
        return counter switch
        {
            "VETERINARIAN_HIRED" => () => Open("LawyersButton"),
            PaxPrestigeService.BonusName => () => Open("BuildingsButton"),
            _ when counter.Contains("RESCUE") => () => Open(ePetsSubMenuType.RESCUE),
            _ when counter.StartsWith("SHELTER_FOOD") => () => _solving.FocusOnZone("FOOD_AREA"),
            _ when counter.StartsWith("ADOPT_") => () => Open(ePetsSubMenuType.ADOPTION),
            _ => null,
        };
    }

    /// <summary>"RAY_HEALED" counts what the hearing rooms do, "FOOD_DELIVERED" what comes from the shelf of snacks.</summary>
    private string? FindRoom(string counter)
    {
        var id = counter.EndsWith(Healed) ? counter.Replace(Healed, "_01") : counter.Replace(Stars, "");
        var paper = counter.Replace(Delivered, "");
        return (zones.Find(id) ?? zones.All<GeneratorZoneController>().Find(shelf => shelf.DocumentId == paper))?.model.id;
    }

    private void Open(string button) => screens.OpenInstead(() => screens.Open(button));
    private void Open(ePetsSubMenuType page) => screens.OpenInstead(() => _animals.ShowSubMenu(page, instant: true));
}
