using Pax.Engine;

namespace Torvane.Pax.Economy;

/// <summary>
/// A gift of money that comes up after some minutes of play. How much it is was settled when it was made; once it is taken or
/// refused, the wait for the next one begins.
/// </summary>
public sealed class PaxVipService(
    PaxGameStaticModel data, PaxBonusesService bonuses, PaxPrestigeService prestige, World world, IPaxAnalyticsService analytics,
    IVideoService videos)
{
    [NeedsRow("vips")] private const string VIP_ID = "VIP_MONEY";

    private bool _isMade;
    private float _secondsLeft;

    /// <summary>One came, was taken or was refused.</summary>
    public event Action? AvailableChanged;

    public bool IsAvailable { get; private set; }
    public float RewardAmount { get; private set; }

    public void Tick(float deltaTime)
    {
        if (!_isMade) MakeNext();
        if (IsAvailable) return;
        _secondsLeft -= deltaTime;
        if (_secondsLeft <= 0) Change(isAvailable: true, "GENERATED");
    }

    /// <summary>False when there is none to take: nobody gets it twice.</summary>
    public bool TryClaim() => TrySettle("WATCHED");
    public bool TryDismiss() => TrySettle("DISMISSED");

    public void SendEvent(string name) => analytics.SendPaxEvent(name, videos.HasNoAds ? ["VIP", "NOADS"] : ["VIP"]);

    private bool TrySettle(string how)
    {
        if (!IsAvailable) return false;
        MakeNext();
        Change(isAvailable: false, how);
        return true;
    }

    private void Change(bool isAvailable, string eventName)
    {
        IsAvailable = isAvailable;
        SendEvent(eventName);
        world.Log.Tell(AvailableChanged, static listener => listener(), "A gift");
    }

    private void MakeNext()
    {
        _isMade = true;
        if (data.GetVip(VIP_ID) is not { } row)
        {
            _secondsLeft = float.MaxValue;
            return;
        }
        _secondsLeft = row.initialDelay + PickOr0(row.delay);
        RewardAmount = PickOr0(row.multiplier) * prestige.GetCurrentRank().vipAmount
            * bonuses.GetVipProfitsMultiplier() * (1 + bonuses.GetProfitsGlobalBonus());
    }

    private float PickOr0(float[] values) => values.Length > 0 ? world.Random.Pick(values) : 0;
}
