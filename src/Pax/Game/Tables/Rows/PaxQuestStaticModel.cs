using Newtonsoft.Json;
using Torvane.Core;

namespace Torvane.Pax.Game;

public record struct PaxQuestRewardStaticModel(string type, string icon, string value);

public sealed class PaxQuestStaticModel : QuestStaticModel
{
    /// <summary>The skill that a reward of the kind "consumable" gives.</summary>
    public string[] rewardExternalId = [];
    public float[] goal_value_float = [];

    /// <summary>What is shown as the reward. The data holds it as a JSON text.</summary>
    [JsonIgnore] public readonly List<PaxQuestRewardStaticModel> Rewards = [];

    [JsonProperty("rewards")]
    private string? RewardsText
    {
        set { if (!string.IsNullOrEmpty(value)) JsonConvert.PopulateObject(value, Rewards); }
    }
}
