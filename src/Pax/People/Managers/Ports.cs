namespace Torvane.Pax.People;

/// <summary>Helpers whom the player has won or bought. They stay, and all of a type add up.</summary>
public interface IManagerService
{
    /// <summary>One came or went.</summary>
    event Action? ManagersChanged;

    void Initialize();

    /// <summary>From now on who is hired can be seen in the city.</summary>
    void InitializeScene(ManagersView managersView);
    void Dispose();
    void Load(ManagerServicePersistentModel record);
    ManagerServicePersistentModel Save();

    void HireManager(string id);
    void FireManager(string id);
    bool HasManager(string id);
    float GetUnlockedManagerBonusByType(string type);
    int GetUnlockedManagerCountByType(string type);

    /// <summary>With all of them hired.</summary>
    float GetManagerMaxBonusByType(string type);
}

/// <summary>What the helpers add, as shares: 0.5 for half as much again.</summary>
public interface IManagerMultipliersService
{
    float GetTotalProfitsMultiplier();
    int GetTotalProfitsPercent();
    float GetTotalCapacityMultiplier();
    float GetTotalSeasonPointsMultiplier();
}

/// <summary>A helper in the city.</summary>
public interface IManagerView
{
    string GetId();
    void ShowUnlocked();
    void ShowLocked();
}

/// <summary>The helpers, as they are saved.</summary>
public sealed class ManagerServicePersistentModel
{
    public List<string> unlockedManagers = [];
}
