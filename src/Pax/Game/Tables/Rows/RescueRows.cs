using Newtonsoft.Json;

namespace Torvane.Oro.Rescue;

/// <summary>The deck to draw from up to a reputation.</summary>
public sealed class RescueDurationConfig
{
    public string id = "";
    [JsonProperty("deck_id")] public string deckId = "";
    [JsonProperty("max_reputation_level")] public int maxVisualReputationLevel;
}

/// <summary>What a card means, in seconds.</summary>
public sealed class RescueDurationStaticModel
{
    public string id = "";
    [JsonProperty("card_id")] public string cardId = "";
    [JsonProperty("min_value")] public int minValue;
    [JsonProperty("max_value")] public int maxValue;
    [JsonProperty("discovery_chance")] public float discoveryChance;
}

/// <summary>The deck to draw from up to a reputation.</summary>
public sealed class RescueRestockConfig
{
    public string id = "";
    [JsonProperty("deck_id")] public string deckId = "";
    [JsonProperty("max_reputation_level")] public int maxVisualReputationLevel;
}

/// <summary>What a card means, in seconds.</summary>
public sealed class RescueRestockStaticModel
{
    public string id = "";
    [JsonProperty("card_id")] public string cardId = "";
    [JsonProperty("min_value")] public int minValue;
    [JsonProperty("max_value")] public int maxValue;
}

/// <summary>How many tags a pet has when the dice show at most this.</summary>
public sealed class RescueTagsInfo
{
    public string id = "";
    [JsonProperty("n_tags")] public int nTags;
    public int roll;
    public int cost;
}
