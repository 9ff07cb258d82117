using Newtonsoft.Json;

namespace Torvane.Pax.Game;

/// <summary>A season with its prizes. Values at the same index of the five prize lists belong to the same prize.</summary>
public sealed class SeasonStaticModel
{
    public string id = "";
    [JsonProperty("event_client_chance")] public float eventClientChance;
    [JsonProperty("duration_in_days")] public int durationInDays;
    [JsonProperty("required_zone")] public string requiredZone = "";
    [JsonProperty("required_zone_level")] public int requiredZoneLevel;
    [JsonProperty("required_days_played")] public int requiredDaysPlayed;
    [JsonProperty("required_days_since_last_season")] public int requiredDaysSinceLastSeason;
    [JsonProperty("case_id")] public string caseId = "";
    [JsonProperty("prize_types")] public string[] prizeTypes = [];
    [JsonProperty("prize_goals")] public double[] prizeGoals = [];
    [JsonProperty("prize_ids")] public string[] prizeIds = [];
    [JsonProperty("prize_amounts")] public int[] prizeAmounts = [];
    [JsonProperty("is_premium_prize")] public bool[] isPremiumPrize = [];
    [JsonProperty("in_app")] public string inAppId = "";
    [JsonProperty("manager_in_app")] public string managerInApp = "";
    [JsonProperty("manager_visual_index")] public int managerVisualIndex;
    [JsonProperty("pack_in_app")] public string packInApp = "";
    [JsonProperty("pack_visual_index")] public int packVisualIndex;
    [JsonProperty("client_id")] public string clientId = "";
    [JsonProperty("points_per_procedure")] public int pointsPerProcedure;
    [JsonProperty("test")] public bool serverTestSeason;
    [JsonProperty("visual_index")] public int visualIndex;
    [JsonProperty("lose_dialog")] public string loseDialog = "";
    [JsonProperty("emergencies_group")] public string emergenciesGroup = "";
}
