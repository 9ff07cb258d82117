using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>
/// Offers the player a gift of coins after some minutes of play. The amount is fixed when the wait for the gift begins. Once the player
/// has taken or refused it, the wait for the next one begins.
/// </summary>
public sealed class PaxVipService(
    PaxGameStaticModel data, PaxBonusesService bonuses, PaxPrestigeService prestige, World world, IPaxAnalyticsService analytics,
    IVideoService videos)
{
    [NeedsRow("vips")] private const string VIP_ID = "VIP_MONEY";

    private bool _hasFirstGift;
    private float _secondsLeft;

    /// <summary>Raised when a gift arrives, and when the player takes or refuses it.</summary>
    public event Action? AvailableChanged;

    /// <summary>Whether a gift waits for the player now.</summary>
    public bool IsAvailable { get; private set; }

    /// <summary>Coins of the gift that waits for the player. If none has arrived yet, the coins of the next gift.</summary>
    public float RewardAmount { get; private set; }

    public void Tick(float deltaTime)
    {
        if (!_hasFirstGift) PrepareNextGift(); // Not earlier, since the amount depends on the save.
        if (IsAvailable) return;
        _secondsLeft -= deltaTime;
        if (_secondsLeft <= 0) SetGiftWaiting(true, "GENERATED");
    }

    /// <summary>Marks the waiting gift as taken. The caller must pay the coins. Returns false if no gift waits, so that none is paid twice.</summary>
    public bool TryClaim() => TryEndOffer("WATCHED");

    /// <summary>Refuses the waiting gift. Returns false if no gift waits.</summary>
    public bool TryDismiss() => TryEndOffer("DISMISSED");
    public void SendEvent(string name) => analytics.SendPaxEvent(name, videos.HasNoAds ? ["VIP", "NOADS"] : ["VIP"]);

    private bool TryEndOffer(string eventName)
    {
        if (!IsAvailable) return false;
        PrepareNextGift();
        SetGiftWaiting(false, eventName);
        return true;
    }

    private void SetGiftWaiting(bool isGiftWaiting, string eventName)
    {
        IsAvailable = isGiftWaiting;
        SendEvent(eventName);
        world.Log.Tell(AvailableChanged, static listener => listener(), "Listener of PaxVipService.AvailableChanged");
    }

    private void PrepareNextGift()
    {
        _hasFirstGift = true;
        if (data.GetVip(VIP_ID) is not { } row)
        {
            _secondsLeft = float.MaxValue;
            return;
        }
        _secondsLeft = row.initialDelay + PickRandomOr0(row.delay);
        RewardAmount = PickRandomOr0(row.multiplier) * prestige.GetCurrentRank().vipAmount
            * bonuses.GetVipProfitsMultiplier() * (1 + bonuses.GetProfitsGlobalBonus());
    }

    private float PickRandomOr0(float[] values) => values.Length > 0 ? world.Random.Pick(values) : 0;
}
