using Newtonsoft.Json;

namespace Torvane.Pax.Game;

public sealed class RescueDurationConfig : RescueDeckStaticModel;
public sealed class RescueRestockConfig : RescueDeckStaticModel;

/// <summary>The decks that decide about strays. Their tables write the names of these two columns in another way.</summary>
public abstract class RescueDeckStaticModel : ReputationDeckStaticModel
{
    [JsonProperty] private string deck_id { set => deckId = value; }
    [JsonProperty] private int max_reputation_level { set => maxVisualReputationLevel = value; }
}

/// <summary>How long the van is away for a stray, in seconds: a card is drawn, and says from where to where.</summary>
public sealed class RescueDurationStaticModel
{
    public string id = "";
    [JsonProperty("card_id")] public string cardId = "";
    [JsonProperty("min_value")] public int minValue;
    [JsonProperty("max_value")] public int maxValue;
    [JsonProperty("discovery_chance")] public float discoveryChance;
}

/// <summary>How long it takes until another stray is reported, in seconds, by the card that is drawn.</summary>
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
