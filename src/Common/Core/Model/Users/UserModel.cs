using Newtonsoft.Json;
using R3;

namespace Torvane.Core;

public class SocialNetworkData
{
    public string? id;
    public string? social_network;
    public string? real_name;
    public string? email;
    public string? extra;
}

/// <summary>
/// The player's account, as the server stores it. Each reply that contains the player is read into this same object, so that subscribers to
/// resources, name and rating are called. Null from the server clears texts and objects, except those marked with Ignore. Other members keep
/// their value.
/// </summary>
[JsonObject(ItemNullValueHandling = NullValueHandling.Include)]
public class UserModel : IModel
{
    private readonly Dictionary<string, ReactiveProperty<int>> _resources = [];

    /// <summary>Index of the player's marketing funnel in <see cref="Game.Funnel.FunnelSettings"/>. Negative if he has none.</summary>
    public int funnel = -1;

    /// <summary>The player's id on the server. Empty before the first login.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string id_user = "";

    public string? clanId;
    public string? clanName;
    [JsonProperty(ObjectCreationHandling = ObjectCreationHandling.Replace)] public Dictionary<string, string>? clanVisuals;
    public int clanLeaveDate;
    public int clanExpelDate;

    public readonly ReactiveProperty<string?> nick = new("");
    public readonly ReactiveProperty<int> elo = new();
    public string? device = "";
    public string? data = "";
    public string? last_attack_recieved = "";
    public string? shield_until = "";

    /// <summary>
    /// The player's resources by id. Setting this merges: existing resources get the new amount, and none is removed. The JSON library only calls the
    /// setter because of <see cref="ObjectCreationHandling.Replace"/>. By default, it would fill the dictionary with new objects without subscribers.
    /// </summary>
    [JsonProperty(ObjectCreationHandling = ObjectCreationHandling.Replace, NullValueHandling = NullValueHandling.Ignore)]
    public Dictionary<string, ReactiveProperty<int>> resources
    {
        get => _resources;
        set
        {
            foreach (var (id, balance) in value)
                if (_resources.TryGetValue(id, out var held)) held.Value = balance.Value;
                else _resources.Add(id, balance);
        }
    }

    public readonly Dictionary<string, SocialNetworkData> social_network_data = [];
    public bool isfirstSessionOfDay;
    public int first_session;
    public string? arena_rank = "notRanked";

    [JsonIgnore] public bool isTutorialRunning;
    [JsonIgnore] public string? currentTutorialId;

    /// <summary>The `timestamp` of the save that the server has, in Unix seconds. 0 if it has none.</summary>
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public int data_save_time;

    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string test_ab_current = "";
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string test_ab_current_variant = "";
    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string test_ab_data_variant = "";

    // Attribution: the advertisement through which the player found the game.
    [JsonProperty("af_adset_id", NullValueHandling = NullValueHandling.Ignore)] public string? AfAdsetId;
    [JsonProperty("is_retargeting", NullValueHandling = NullValueHandling.Ignore)] public string? IsRetargeting;
    [JsonProperty("server_attribution_id", NullValueHandling = NullValueHandling.Ignore)] public string? ServerAttributionId;
    [JsonProperty("media_source", NullValueHandling = NullValueHandling.Ignore)] public string? MediaSource;
    [JsonProperty("campaign", NullValueHandling = NullValueHandling.Ignore)] public string? Campaign;
    [JsonProperty("af_adset", NullValueHandling = NullValueHandling.Ignore)] public string? AdSet;
    [JsonProperty("af_channel", NullValueHandling = NullValueHandling.Ignore)] public string? AfChannel;
    [JsonProperty("af_ad_type", NullValueHandling = NullValueHandling.Ignore)] public string? AfAdType;
    [JsonProperty("advertising_id", NullValueHandling = NullValueHandling.Ignore)] public string? AdvertisingId;

    /// <summary>The same as <see cref="id_user"/>. Setting it does nothing, since only the server gives ids.</summary>
    [JsonIgnore] public string Id { get => id_user; set { } }
    [JsonIgnore] public string? LastAttackRecieved => last_attack_recieved;
    [JsonIgnore] public string? ShieldUntil => shield_until;
    [JsonIgnore] public bool IsUserModelLinked => social_network_data.Count > 0;

    /// <summary>Resets all data from the server. Resources become 0, but aren't removed, so that subscriptions to them stay valid.</summary>
    public virtual void Clear()
    {
        foreach (var balance in _resources.Values) balance.Value = 0;
        social_network_data.Clear();
        nick.Value = "";
        elo.Value = 0;
        arena_rank = "notRanked";
        id_user = device = data = last_attack_recieved = shield_until = "";
        funnel = -1;
        first_session = 0;
        isfirstSessionOfDay = false;
        data_save_time = 0;
        clanId = null;
        clanName = null;
        clanVisuals = null;
        clanLeaveDate = clanExpelDate = 0;
        test_ab_current = test_ab_current_variant = test_ab_data_variant = "";
        AfAdsetId = IsRetargeting = ServerAttributionId = MediaSource = Campaign = AdSet = AfChannel = AfAdType = AdvertisingId = null;
    }

    /// <summary>
    /// The player's A/B test and variant for analytics, as "test/variant", or "default" if he takes part in none. This game doesn't use it.
    /// </summary>
    [JsonIgnore]
    public string player_tag_1 =>
        test_ab_current == "" || test_ab_current_variant == "" ? "default" : test_ab_current + "/" + test_ab_current_variant;
}
