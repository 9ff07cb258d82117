using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.People;

/// <summary>
/// All helpers that can be seen: those who stand in the city from the start, and robots who are people of their own.
/// </summary>
public sealed class ManagersView(PaxGameStaticModel data, IManagerService managers, PaxPeopleSystem people, World world)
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
            .. from id in data.managers.Keys
                where id.StartsWith(Robots, StringComparison.Ordinal) && id.Length > Robots.Length
                select new AutoManagerView(id, people),
        ];
        managers.InitializeScene(this);
    }

    public void Dispose()
    {
        foreach (var view in _managerViews) view.ShowLocked();
        _managerViews = [];
    }
}

/// <summary>A robot is there only while it is hired.</summary>
public sealed class AutoManagerView(string id, PaxPeopleSystem people) : IManagerView
{
    private PaxPeopleController? _peopleController;

    public string GetId() => id;

    public void ShowUnlocked()
    {
        if (_peopleController is not null) return;
        _peopleController = people.CreateController(id);
        _peopleController?.SpawnInWorld();
    }

    public void ShowLocked()
    {
        if (_peopleController is { } robot) people.Remove(robot);
        _peopleController = null;
    }
}
