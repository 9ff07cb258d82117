using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>What the rest of the game hears of families.</summary>
public sealed class AdoptionEventsListener(IPaxAnalyticsService analytics, World world)
{
    private const string Category = "Adoption", Sheet = "NOTIFICATIONS";

    [Inject] private readonly NotificationsService _notifications = null!;
    [Inject] private readonly AdoptionMenuController _menu = null!;

    public void OnAdoptionGenerated(FamilyModel family)
    {
        _notifications.EnqueueNotification(new NotificationModel(
            family, world.Texts.Get("ADOPTION_ARRIVED_TITLE", Sheet), world.Texts.Get("ADOPTION_ARRIVED_DESC", Sheet),
            "heart", () => _menu.ShowWithSelectedFamily(family.Id)));
        analytics.SendPaxEvent("GENERATED", [Category]);
    }

    /// <summary>Nobody needs to hear any more that they had come.</summary>
    public void OnFamiliesLeft(IEnumerable<FamilyModel> families) => _notifications.RemoveNotificationsFromSource(families);
}
