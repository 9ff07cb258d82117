using Pax.Engine;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.People;

/// <summary>
/// Holds the figures of all helpers in the city. Most are part of the scene, and are only shown or hidden. Robots and helpers of the season are
/// people, who are created when they are hired.
/// </summary>
public sealed class ManagersView(PaxGameStaticModel data, IManagerService managers, PaxPeopleSystem people, IZonesSystem zones, World world)
{
    private const string RobotPrefix = "AUTO_";

    private List<IManagerView> _managerViews = [];

    public IReadOnlyList<IManagerView> GetManagerViews() => _managerViews;

    /// <summary>Collects the figures and shows those of hired helpers. Call it when the city's scene is loaded.</summary>
    public void Initialize()
    {
        _managerViews =
        [
            .. world.Scenes.FindAll<ManagerView>(),
            .. from helper in data.managers.Values
                where helper.isSeasonal || IsRobot(helper.id)
                select new AutoManagerView(helper.id, people, zones),
        ];
        managers.InitializeScene(this);
    }

    private static bool IsRobot(string id) => id.StartsWith(RobotPrefix, StringComparison.Ordinal) && id.Length > RobotPrefix.Length;

    public void Dispose()
    {
        foreach (var view in _managerViews) view.ShowLocked();
        _managerViews = [];
    }
}

/// <summary>The figure of a robot or of a helper of the season: a person who is created when hired, and removed when dismissed.</summary>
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
        if (_peopleController is { } helper) people.Remove(helper);
        _peopleController = null;
    }
}
