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
    /// <summary>What was due when production was looked at last, and did not make a whole unit.</summary>
    public double unitsDue;
    /// <summary>The same of what its workers add.</summary>
    public double workersDue;
    public int settledTime;
    /// <summary>How <see cref="lastProductionTime"/> was then. Whoever changes that one starts production anew.</summary>
    public int settledProductionTime;
    public int startBuildTime;
    public int bIsBuilding;
    /// <summary>The level whose price was paid for the step under way, plus 1; −1 for nothing, 0 when nobody knows.</summary>
    public int paidStep;
    public int bIsBoosted;
    public int boostStartTime;
    public int position;
}
