namespace Torvane.Core;

/// <summary>The operations on buildings that the player's account and <see cref="BuildingsEventsDispatcher"/> need.</summary>
public interface IBuildingSystem
{
    /// <summary>Seconds until the construction may be completed: 0 if it may be now, −1 if there is no such building.</summary>
    /// <param name="level">The level that the building has now.</param>
    int CalculateBuildRemainingTime(string buildingId, int level);

    /// <summary>Completes a construction whose time is up. Returns ErrorCodes.BuildingsNone, or the reason why nothing was changed.</summary>
    /// <param name="spendResources">
    /// Whether the player pays the operation's costs. <see cref="BuildingSystem"/> takes nothing for this operation.
    /// </param>
    int FinishBuild(string buildingId, bool spendResources);

    /// <summary>Returns the price in premium currency of an amount of a resource.</summary>
    int GetPremiumForResource(string resource, int amount);
}
