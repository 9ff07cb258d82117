using Newtonsoft.Json;

namespace Torvane.Pax.Game;

public enum eEmergencyRewardType { MONEY, GEMS, SKILL, SKILL_CHARGE, TOKENS, SEASON_POINTS }

public sealed class EmergencyStaticModel
{
    public string id = "";
    [JsonProperty("travel_time")] public int travelTime;
    [JsonProperty("air_travel_time")] public int airTravelTime;

    /// <summary>Seconds until the emergency is over.</summary>
    public int duration;
    [JsonProperty("reward_ids")] public string[] rewardIds = [];

    /// <summary>Number of patients that have to be treated for the reward at the same index of <see cref="rewardIds"/>.</summary>
    [JsonProperty("reward_goals")] public int[] rewardGoals = [];
    public string localization_prefix = "";
    public bool repeatable;
    public string room = "";
    public string popup_image = "";
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string[] dispatchers_needed = [];
}

public sealed class EmergencyRewardStaticModel
{
    public string id = "";
    public float value;
    public eEmergencyRewardType resource;
    [JsonProperty("external_id")] public string externalId = "";
}

/// <summary>
/// Emergencies that can happen while the player has at least `min_stars` and fewer than `max_stars`. For the group of a season, the stars don't
/// matter. Delays are in seconds.
/// </summary>
public sealed class EmergenciesGroupStaticModel
{
    public string id = "";
    [JsonProperty("min_stars")] public int minStars;
    [JsonProperty("max_stars")] public int maxStars;
    [JsonProperty("initial_delay")] public int initialDelay;
    [JsonProperty("min_delay")] public int minDelay;
    [JsonProperty("max_delay")] public int maxDelay;
    public string[] emergencies = [];
    public int[] weight = [];
    [JsonProperty("is_season_group")] public bool isSeasonGroup;

    public bool IsFor(int stars) => isSeasonGroup || stars >= minStars && stars < maxStars;

    /// <summary>The emergency's weight when one of the group is drawn; 0 if the group doesn't contain it.</summary>
    public int GetEmergencyWeight(string id) =>
        emergencies.Zip(weight).FirstOrDefault(known => known.First == id).Second;
}
