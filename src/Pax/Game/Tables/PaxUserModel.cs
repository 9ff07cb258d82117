using Newtonsoft.Json;

namespace Torvane.Core;

/// <summary>The game's account. The server packs its lists into texts; they are unpacked as they arrive.</summary>
public sealed class PaxUserModel : UserModel
{
    private string? _seasonFreePrizeList = "";
    private string? _seasonPremiumPrizeList = "";

    /// <summary>For each draw, when it can next be launched for nothing.</summary>
    [JsonIgnore] public readonly Dictionary<string, int> freeSpins = [];
    [JsonIgnore] public List<string> LawyerExchangeIds = [];

    [JsonProperty(NullValueHandling = NullValueHandling.Ignore)] public string? currentSeasonId;
    [JsonIgnore] public bool seasonPremiumPassPurchased;
    [JsonIgnore] public List<int> seasonClaimedFreePrizes { get; private set; } = [];
    [JsonIgnore] public List<int> seasonClaimedPremiumPrizes { get; private set; } = [];

    [JsonProperty("seasonFreePrizeIndex")]
    public string? seasonFreePrizeList
    {
        get => _seasonFreePrizeList;
        set => seasonClaimedFreePrizes = ReadPrizes(_seasonFreePrizeList = value);
    }

    [JsonProperty("seasonPremiumPrizeIndex")]
    public string? seasonPremiumPrizeList
    {
        get => _seasonPremiumPrizeList;
        set => seasonClaimedPremiumPrizes = ReadPrizes(_seasonPremiumPrizeList = value);
    }

    [JsonProperty("free_spins", NullValueHandling = NullValueHandling.Ignore)]
    private string FreeSpinsText
    {
        set { if (value != "") JsonConvert.PopulateObject(value, freeSpins); }
    }

    [JsonProperty("seasonPremiumPurchased", NullValueHandling = NullValueHandling.Ignore)]
    private int SeasonPremiumPurchased { set => seasonPremiumPassPurchased = value == 1; }

    [JsonProperty("teacher_ids", NullValueHandling = NullValueHandling.Ignore)]
    private string LawyerExchangeText { set => LawyerExchangeIds = [.. value.Split(',')]; }

    public override void Clear()
    {
        base.Clear();
        freeSpins.Clear();
        LawyerExchangeIds = [];
        currentSeasonId = null;
        seasonPremiumPassPurchased = false;
        seasonFreePrizeList = seasonPremiumPrizeList = "";
    }

    private static List<int> ReadPrizes(string? list) =>
        string.IsNullOrEmpty(list) ? [] : JsonConvert.DeserializeObject<List<int>>(list) ?? [];
}
