using Pax.Engine;
using Torvane.Online;

namespace Torvane.Pax.GameUi;

/// <summary>Tells the player, while he is away, what is worth coming back for: of each kind only the next one.</summary>
public sealed class PaxLocalNotificationGenerator(
    IZonesSystem zones, LawyerDraftSystem draft, InvestigationSystem research, World world) : LocalPushNotificationGenerator
{
    /// <summary>For less nobody leaves.</summary>
    private const float MinNotificationThreshold = 60;

    public override PendingNotification[] GenerateNotifications()
    {
        var notifications = new List<PendingNotification>();
        Add("ZONE_BUILDING_ENDED", () => zones.All<PaxZoneController>().Select(zone => zone.Build.RemainingTime), threshold: 0);
        Add("DRAFT_NEXT_ROLL", () => [draft.TimeLeft], MinNotificationThreshold);
        Add("INVESTIGATION_ENDED", () => research.Investigations.Where(one => one.InProgress).Select(one => one.UnlockTimeLeft),
            MinNotificationThreshold);
        return [.. notifications];

        void Add(string key, Func<IEnumerable<float>> secondsLeft, float threshold)
        {
            try
            {
                var next = secondsLeft().Where(seconds => seconds > threshold).DefaultIfEmpty(float.MaxValue).Min();
                if (next < float.MaxValue) notifications.Add(Create(key, next));
            }
            catch (Exception exception) { world.Log.Error(exception, key); }
        }
    }

    private PendingNotification Create(string key, float seconds) => new(
        world.Texts.Get($"{key}_TITLE", "NATIVE"), world.Texts.Get($"{key}_TICKER", "NATIVE"), "", key,
        world.Clock.LocalNow.AddSeconds(seconds));
}
