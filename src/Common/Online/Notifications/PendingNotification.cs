using Pax.Engine;

namespace Torvane.Online;

/// <summary>
/// A reminder that the desktop shows while the game is minimised. If it is due between 23:00 and 8:00, it is shown in the morning
/// instead, between 8:00 and 9:00.
/// </summary>
public sealed class PendingNotification(
    string title, string subTitle, string tickerText, string trackingType, DateTime date, int dictionaryId = -1,
    bool isInDictionary = false, string imageUrl = "")
{
    private const int MorningHour = 8, NightHour = 23;

    public string Title => title;
    public string SubTitle => subTitle;
    public string TickerText => tickerText;

    /// <summary>Kind of reminder. Analytics gets it when the player comes back after this reminder. If it is "", nothing is sent.</summary>
    public string TrackingType => trackingType;

    /// <summary>When the reminder is shown, in the player's local time.</summary>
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

/// <summary>Base class for features that remind the player of something, such as a finished job.</summary>
public abstract class LocalPushNotificationGenerator
{
    [Inject] protected LocalPushNotificationApi LocalPushSystem { get; private set; } = null!;

    public void Begin() => LocalPushSystem.SubscribeNotificationGenerator(this);
    public void End() => LocalPushSystem.UnsubscribeNotificationGenerator(this);

    /// <summary>Returns the reminders to schedule. Called whenever the game is minimised or closed.</summary>
    public abstract PendingNotification[] GenerateNotifications();
}
