using Newtonsoft.Json;

namespace Torvane.Pax.Game;

/// <summary>The boost that emergencies get now and then. Delays and duration are in seconds; a bonus of 0.5 adds 50%.</summary>
public sealed class EmergenciesBoosterStaticModel
{
    public string id = "";
    [JsonProperty("min_initial_delay")] public int minInitialDelay;
    [JsonProperty("max_initial_delay")] public int maxInitialDelay;
    [JsonProperty("min_delay")] public int minDelay;
    [JsonProperty("max_delay")] public int maxDelay;
    public int duration;
    [JsonProperty("min_boost_bonus")] public float minBoostBonus;
    [JsonProperty("max_boost_bonus")] public float maxBoostBonus;
}
