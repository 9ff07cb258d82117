using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>Hires and dismisses helpers such as Aunt Penny, and sums up their bonuses. The constants are their types and some of their ids.</summary>
public sealed class ManagersService(PaxGameStaticModel data, World world, IZonesSystem zones, GameSystem game)
    : IManagerService, IManagerMultipliersService
{
    public const string PROFITS_TYPE = "Profits", CAPACITY_TYPE = "Capacity", OFFLINE_TYPE = "Offline", NO_ADS_MANAGER = "NO_ADS",
        SEASON_POINTS_TYPE = "SeasonPoints", AUTO_TYPE = "Auto", TREE_HOUSE_ID = "TREE_HOUSE";

    private List<string> _unlockedManagers = [];
    private ManagersView? _view;

    public event Action? ManagersChanged;

    public void Initialize() => _unlockedManagers = [];

    public void InitializeScene(ManagersView managersView)
    {
        _view = managersView;
        foreach (var view in managersView.GetManagerViews()) ShowOrHide(view, HasManager(view.GetId()));
    }

    public void Dispose()
    {
        _unlockedManagers = [];
        _view = null;
    }

    public void Load(ManagerServicePersistentModel record) => _unlockedManagers = [.. record.unlockedManagers];
    public ManagerServicePersistentModel Save() => new() { unlockedManagers = [.. _unlockedManagers] };

    /// <summary>Hires this helper and saves the game. Does nothing if the id is unknown or the helper works here already.</summary>
    public void HireManager(string id)
    {
        if (data.GetManager(id) is null || HasManager(id)) return;
        _unlockedManagers.Add(id);
        ShowOrHide(id, isHired: true);
        if (id == TREE_HOUSE_ID) BuildTreeHouse();
        RaiseManagersChanged();
        game.SaveGame();
    }

    /// <summary>Dismisses this helper. Unlike <see cref="HireManager"/>, it doesn't save the game.</summary>
    public void FireManager(string id)
    {
        if (!_unlockedManagers.Remove(id)) return;
        ShowOrHide(id, isHired: false);
        RaiseManagersChanged();
    }

    public bool HasManager(string id) => _unlockedManagers.Contains(id);

    public float GetUnlockedManagerBonusByType(string type)
    {
        var bonus = 0f;
        foreach (var id in _unlockedManagers)
            if (data.GetManager(id) is { } row && row.type == type) bonus += row.value;
        return bonus;
    }

    public int GetUnlockedManagerCountByType(string type)
    {
        var count = 0;
        foreach (var id in _unlockedManagers)
            if (data.GetManager(id)?.type == type) count++;
        return count;
    }

    public float GetManagerMaxBonusByType(string type) =>
        data.managers.Values.Where(row => row.type == type).Sum(row => row.value);

    public float GetTotalProfitsMultiplier() => GetUnlockedManagerBonusByType(PROFITS_TYPE);
    public int GetTotalProfitsPercent() => (int)(GetTotalProfitsMultiplier() * 100);
    public float GetTotalCapacityMultiplier() => GetUnlockedManagerBonusByType(CAPACITY_TYPE);
    public float GetTotalSeasonPointsMultiplier() => GetUnlockedManagerBonusByType(SEASON_POINTS_TYPE);

    private void BuildTreeHouse()
    {
        if (zones.Find(TREE_HOUSE_ID) is not { } house) return;
        if (!house.IsBuilt) house.Build.LevelUp();
        foreach (var bed in house.Hierarchy.Children)
            if (!bed.IsBuilt) bed.Build.LevelUp();
    }

    private void ShowOrHide(string id, bool isHired)
    {
        foreach (var view in _view?.GetManagerViews() ?? [])
            if (view.GetId() == id) ShowOrHide(view, isHired);
    }

    private static void ShowOrHide(IManagerView view, bool isHired)
    {
        if (isHired) view.ShowUnlocked();
        else view.ShowLocked();
    }

    private void RaiseManagersChanged() => world.Log.Tell(ManagersChanged, static listener => listener(), "Reporting a change of helpers");
}
