namespace torvane.buildings;

/// <summary>One placed building. Times are whole seconds on the caller's clock.</summary>
public sealed class BuildingDynamicModel
{
    public string id = null!;
    public string templateId = null!;
    /// <summary>The finished level: −1 until the building has been finished once.</summary>
    public int level;
    public int storedResources;
    public int lastProductionTime;
    public int startBuildTime;
    public int bIsBuilding;
    public int bIsBoosted;
    public int boostStartTime;
    public int position;
}
