namespace Torvane.Online;

/// <summary>Answer of a store to a question about a subscription. Unsupported means that the store can't tell.</summary>
public enum eSubscriptionAnswer { False, True, Unsupported }

/// <summary>State of a subscription, as the store reports it. This game sells no subscriptions.</summary>
public interface ISubscriptionInfo
{
    DateTime PurchaseDate { get; }
    DateTime ExpireDate { get; }
    eSubscriptionAnswer IsSubscribed { get; }
    eSubscriptionAnswer IsExpired { get; }
    eSubscriptionAnswer IsCancelled { get; }
    eSubscriptionAnswer IsFreeTrial { get; }
    eSubscriptionAnswer IsAutoRenewing { get; }
    eSubscriptionAnswer IsIntroductoryPricePeriod { get; }
    TimeSpan RemainingTime { get; }
    TimeSpan IntroductoryPricePeriod { get; }
    long IntroductoryPricePeriodCycles { get; }
    string? IntroductoryPrice { get; }
}

/// <summary>State of one of the player's subscriptions, with a definite answer to each question.</summary>
public interface INativeSubscription
{
    DateTime GetPurchaseDate();
    bool IsSubscribed();
    bool IsExpired();
    bool IsCancelled();
    bool IsFreeTrial();
    bool IsAutoRenewing();
    TimeSpan GetRemainingTime();
    bool IsIntroductoryPricePeriod();
    TimeSpan GetIntroductoryPricePeriod();
    long GetIntroductoryPricePeriodCycles();
    string? GetIntroductoryPrice();
    DateTime GetExpireDate();
}

/// <summary>Answers questions about a subscription from the store's report. What the store can't tell is false, 0 or null.</summary>
public sealed class NativeSubscriptionStore(ISubscriptionInfo? info) : INativeSubscription
{
    public DateTime GetPurchaseDate() => info?.PurchaseDate ?? default;
    public bool IsSubscribed() => info?.IsSubscribed == eSubscriptionAnswer.True;
    public bool IsExpired() => info?.IsExpired == eSubscriptionAnswer.True;
    public bool IsCancelled() => info?.IsCancelled == eSubscriptionAnswer.True;
    public bool IsFreeTrial() => info?.IsFreeTrial == eSubscriptionAnswer.True;
    public bool IsAutoRenewing() => info?.IsAutoRenewing == eSubscriptionAnswer.True;
    public TimeSpan GetRemainingTime() => info?.RemainingTime ?? default;
    public bool IsIntroductoryPricePeriod() => info?.IsIntroductoryPricePeriod == eSubscriptionAnswer.True;
    public TimeSpan GetIntroductoryPricePeriod() => info?.IntroductoryPricePeriod ?? default;
    public long GetIntroductoryPricePeriodCycles() => info?.IntroductoryPricePeriodCycles ?? 0;
    public string? GetIntroductoryPrice() => info?.IntroductoryPrice;
    public DateTime GetExpireDate() => info?.ExpireDate ?? default;
}
