using Newtonsoft.Json;

namespace Torvane.Pax.Game;

/// <summary>A row of the table `zones`.</summary>
public sealed class PaxZoneStaticModel : ZoneStaticModel
{
    public string controllerType = "";
    public double[] moneyCost = [];
    public string[] zonesRequired = [];
    public int[] zoneLevelsRequired = [];
    public string[] investigationsRequired = [];
    public int[] investigationLevelsRequired = [];

    /// <summary>The paper that it makes or works with.</summary>
    public string documentId = "";
    public int parentLevelRequired;
    [JsonProperty("worker_type")] public string workerType = "";
    public string buildIcon = "";
    public string buildIconSmall = "";
    public string headerIcon = "";
    public string localizationKey = "";

    /// <summary>Its place in menus.</summary>
    public int visualIndex;
    public string[] improvementTiers = [];
    public string procedureType = "";

    /// <summary>Seconds that a client waits in its queue.</summary>
    public float timeOutDuration;
    public string zoneIcon = "";

    /// <summary>Factor on the duration of its work while the player is away.</summary>
    public float simulationMultiplier;
    public string category = "";
    public int baseCapacity;
}
