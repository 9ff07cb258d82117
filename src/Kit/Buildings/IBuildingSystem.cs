namespace Torvane.Core;

/// <summary>What the data model asks of the rules of buildings.</summary>
public interface IBuildingSystem
{
    /// <summary>Seconds; 0 or less once the build may be finished.</summary>
    int CalculateBuildRemainingTime(string buildingId, int level);

    /// <summary>Answers `ErrorCodes.BuildingsNone`, or why it refused and changed nothing.</summary>
    int FinishBuild(string buildingId, bool spendResources);

    /// <summary>What an amount of a resource costs in premium currency.</summary>
    int GetPremiumForResource(string resource, int amount);
}
