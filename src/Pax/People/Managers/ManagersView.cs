using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.People;

/// <summary>
/// All helpers that can be seen: those who stand in the city from the start, and robots and a season's, who are people of their own.
/// </summary>
public sealed class ManagersView(PaxGameStaticModel data, IManagerService managers, PaxPeopleSystem people, IZonesSystem zones, World world)
{
    private const string Robots = "AUTO_";

    private List<IManagerView> _managerViews = [];

    public IReadOnlyList<IManagerView> GetManagerViews() => _managerViews;

    /// <summary>Once the city is there.</summary>
    public void Initialize()
    {
        _managerViews =
        [
            .. world.Scenes.FindAll<ManagerView>(),
            .. from helper in data.managers.Values
                where helper.isSeasonal || helper.id.StartsWith(Robots, StringComparison.Ordinal) && helper.id.Length > Robots.Length
                select new AutoManagerView(helper.id, people, zones),
        ];
        managers.InitializeScene(this);
    }

    public void Dispose()
    {
        foreach (var view in _managerViews) view.ShowLocked();
        _managerViews = [];
    }
}

/// <summary>A helper who is in the city only while hired, and comes in from the street.</summary>
public sealed class AutoManagerView(string id, PaxPeopleSystem people, IZonesSystem zones) : IManagerView
{
    private PaxPeopleController? _peopleController;

    public string GetId() => id;

    public void ShowUnlocked()
    {
        if (_peopleController is not null) return;
        _peopleController = people.CreateController(id);
        if (_peopleController is null) return;
        _peopleController.SpawnInWorld();
        zones.All<ReceptionController>().FirstOrDefault()?.PlaceAtEntry(_peopleController);
    }

    public void ShowLocked()
    {
        if (_peopleController is { } robot) people.Remove(robot);
        _peopleController = null;
    }
}
