using Pax.Engine;
using Torvane.Core;

namespace Torvane.Online;

/// <summary>A reminder for a player who hasn't played for some days. The keys name texts of the sheet NATIVE.</summary>
public sealed record PlayNotification(int daysWithoutPlaying, string titleKey, string tickerKey);

/// <summary>A reminder for a new player, shown some days after his first session, at this hour of his local time.</summary>
public sealed record WakeUpNotification(int daysFromRegister, int hour, string titleKey, string tickerKey);

public sealed record ReminderSettings(PlayNotification[] playNotifications, WakeUpNotification[] wakeUpNotifications);

/// <summary>
/// Schedules reminders when the game is minimised or closed, and cancels them when the player comes back. The desktop shows them only while the
/// window is minimised, not after the game was closed.
/// </summary>
public sealed class LocalPushNotificationApi(World world, ReminderSettings settings, UserModel user, IAnalyticsProvider analytics)
    : IInitializable, IDisposable
{
    private const string Sheet = "NATIVE";

    private readonly List<LocalPushNotificationGenerator> _generators = [];
    private bool _notificationsSent;

    public void Initialize()
    {
        world.App.ForgetReminders();
        world.App.Minimized += ScheduleOrForgetReminders;
        world.App.Quitting += ScheduleRemindersOnce;
    }

    public void Dispose()
    {
        world.App.Minimized -= ScheduleOrForgetReminders;
        world.App.Quitting -= ScheduleRemindersOnce;
    }

    public void SubscribeNotificationGenerator(LocalPushNotificationGenerator generator) => _generators.Add(generator);
    public void UnsubscribeNotificationGenerator(LocalPushNotificationGenerator generator) => _generators.Remove(generator);

    private void ScheduleOrForgetReminders(bool isMinimized)
    {
        if (isMinimized)
        {
            ScheduleRemindersOnce();
            return;
        }
        if (world.App.ShownReminder is { Kind: not "" and var kind })
            analytics.SendEvent(new DesignEvent(kind, new Dictionary<string, string>(), ["NOTIFICATION_CLICK"]));
        _notificationsSent = false;
        world.App.ForgetReminders();
    }

    private void ScheduleRemindersOnce()
    {
        if (_notificationsSent) return;
        _notificationsSent = true;
        ScheduleForAbsentPlayer();
        if (user.first_session > 0) ScheduleForNewPlayer();
        ScheduleFromGenerators();
    }

    private void ScheduleForAbsentPlayer()
    {
        var now = world.Clock.LocalNow;
        foreach (var reminder in settings.playNotifications)
        {
            var due = world.App.IsDevelopment ? now.AddMinutes(reminder.daysWithoutPlaying) : now.AddDays(reminder.daysWithoutPlaying);
            Remind(reminder.titleKey, reminder.tickerKey, due);
        }
    }

    private void ScheduleForNewPlayer()
    {
        var now = world.Clock.LocalNow;
        var firstDay = (DateTime.UnixEpoch.AddSeconds(user.first_session) + world.Clock.LocalOffset).Date;
        foreach (var reminder in settings.wakeUpNotifications)
        {
            var due = firstDay.AddDays(reminder.daysFromRegister).AddHours(reminder.hour);
            if (due > now) Remind(reminder.titleKey, reminder.tickerKey, due);
        }
    }

    private void ScheduleFromGenerators()
    {
        foreach (var generator in _generators)
        {
            try
            {
                foreach (var reminder in generator.GenerateNotifications())
                    Remind(reminder.Title, reminder.SubTitle, reminder.Date, reminder.TrackingType);
            }
            catch (Exception exception) { world.Log.Error(exception, $"{generator.GetType().Name} can't make its reminders"); }
        }
    }

    private void Remind(string titleKey, string tickerKey, DateTime due) =>
        Remind(world.Texts.Get(titleKey, Sheet), world.Texts.Get(tickerKey, Sheet), due, "");

    private void Remind(string title, string text, DateTime due, string kind) =>
        world.App.Remind(new DueReminder(title, text, due - world.Clock.LocalOffset, kind));
}
