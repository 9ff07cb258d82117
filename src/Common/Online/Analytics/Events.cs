namespace Torvane.Online;

/// <summary>An event for analytics, sent with <see cref="IAnalyticsProvider.SendEvent"/>.</summary>
public interface IEvent;

public record DesignEvent(
    string Name,
    IReadOnlyDictionary<string, string>? Parameters = null,
    IReadOnlyList<string>? Categories = null,
    float? Value = null) : IEvent
{
    /// <summary>Categories and name, joined with colons, such as "Social:Authentication:Success".</summary>
    public string DesignId => string.Join(':', [.. Categories ?? [], Name]);
}

public sealed record ResourceEvent(
    ResourceEvent.EType OperationType, string ItemType, string ItemId, float ResourceAmount, string ResourceType) : IEvent
{
    public enum EType { Addition, Substraction }
}

public sealed record BusinessEvent(
    string ItemType, string ItemId, float Price, string PriceString, string Currency, string Screen,
    string Receipt, string Signature) : IEvent;

public sealed record ErrorEvent(string Name, ErrorEvent.ESeverity Severity, string Message) : IEvent
{
    public enum ESeverity { Info, Warning, Error, Critical, Debug }
}

public enum VIDEO_AD_EVENT_ACTION { Printed, Cancelled, Saw, Available, NoVideos, MaxVideos }

public sealed record VideoAdEvent(VIDEO_AD_EVENT_ACTION action, string zone, string adProvider) : IEvent
{
    public string Name => "VIDEO";
}

public sealed record AdWatchEvent(
    string Name, string Currency, double Value, string Precision, string AdNetwork, string Country,
    string IDFA, string IDFV) : IEvent;

public sealed record AdImpressionEvent(
    string Name, string AdPlatform, string AdSource, string AdUnit, string AdFormat, string Currency, double Value) : IEvent;

public sealed record CheckoutInitiatedEvent(
    string itemType, string itemId, float price, string currency, bool isPaymentInfoAvailable = true) : IEvent;

public sealed record RateEvent(float maxRatingValue, float ratingValue) : IEvent
{
    public string contentId => "APP_RATE";
    public string contentType => "APP_RATE";
}

public sealed record TutorialCompletionEvent(string tutorialId, bool success = true) : IEvent;
public sealed record LevelAchievedEvent(int level, int score) : IEvent;
public sealed record SocialShareEvent(string description) : IEvent;
public sealed record SocialInviteEvent(string description) : IEvent;
public sealed record AchievementUnlockedEvent(string description) : IEvent;
public sealed record CompleteRegistrationEvent : IEvent;
public sealed record LoginEvent : IEvent;
public sealed record OpenedFromPushNotificationEvent : IEvent;
