using Pax.Engine;

namespace Torvane.Online;

/// <summary>
/// What the device shows while the game is away. Nobody is woken: what falls into the night comes in the morning.
/// </summary>
public sealed class PendingNotification(
    string title, string subTitle, string tickerText, string trackingType, DateTime date, int dictionaryId = -1,
    bool isInDictionary = false, string imageUrl = "")
{
    private const int MorningHour = 8, NightHour = 23;

    public string Title => title;
    public string SubTitle => subTitle;
    public string TickerText => tickerText;

    /// <summary>What is reported when the player comes back by it.</summary>
    public string TrackingType => trackingType;

    /// <summary>In the player's own time.</summary>
    public DateTime Date { get; } = date.Hour switch
    {
        < MorningHour => date.AddHours(MorningHour - date.Hour),
        >= NightHour => date.AddHours(24 - NightHour + MorningHour),
        _ => date,
    };

    public int DictionaryId => dictionaryId;
    public bool IsInDictionary => isInDictionary;
    public string ImageUrl => imageUrl;

    public override string ToString() =>
        $"{{\"title\":\"{Title}\",\"subTitle\":\"{SubTitle}\",\"tickerText\":\"{TickerText}\",\"date\":\"{Date}\","
        + $"\"dictionaryId\":\"{DictionaryId}\"}}";
}

/// <summary>A part of the game that has something to come back for.</summary>
public abstract class LocalPushNotificationGenerator
{
    [Inject] protected LocalPushNotificationApi LocalPushSystem { get; private set; } = null!;

    public void Begin() => LocalPushSystem.SubscribeNotificationGenerator(this);
    public void End() => LocalPushSystem.UnsubscribeNotificationGenerator(this);

    public abstract PendingNotification[] GenerateNotifications();
}
