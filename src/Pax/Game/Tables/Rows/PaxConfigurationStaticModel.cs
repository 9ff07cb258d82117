using Newtonsoft.Json;

namespace Torvane.Core;

/// <summary>General settings of the game that the server can change. The table `config` has them in one row.</summary>
public class PaxConfigurationStaticModel : ConfigurationStaticModel
{
    public float force_shop_ios_version;
    public int no_ads_visible;
    public int max_video_draft_refresh;
    [JsonProperty("emergency_unlock_day")] public int emergencyUnlockDay;
    [JsonProperty("emergency_offline_min_delay")] public int emergencyOfflineMinDelay;
    [JsonProperty("emergency_offline_max_delay")] public int emergencyOfflineMaxDelay;
    [JsonProperty("emergency_offline_timeout")] public int emergencyOfflineTimeout;

    /// <summary>Rosettes that the player gets for dismissing a lawyer, by her rarity in lower case. The table has them as a JSON text.</summary>
    [JsonIgnore] public readonly Dictionary<string, int> FireLawyerTokens = [];

    [JsonProperty("fire_teacher_tokens")]
    private string? FireLawyerTokensText
    {
        set { if (!string.IsNullOrEmpty(value)) JsonConvert.PopulateObject(value, FireLawyerTokens); }
    }
}
