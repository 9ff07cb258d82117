using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>Reacts to each step of an emergency: opens and refreshes menus, counts statistics, reports to analytics and gives rewards.</summary>
public sealed class EmergenciesEventsListener(
    EmergenciesRewardsService rewards, StatisticsSystem statistics, IPaxAnalyticsService analytics, ISessionService session,
    IZonesSystem zones, World world, EmergencyReadyPopupController readyPopup, EmergenciesMenuController menu,
    EmergenciesBoosterPopupController booster)
{
    public void OnEmergencyReady(EmergencyController emergency)
    {
        LogStep(nameof(OnEmergencyReady));
        statistics.AddInt("GENERATED_EMERGENCIES_COUNT", 1);
        readyPopup.ShowMenu(emergency);
    }

    public void OnEmergencyStarted(EmergencyController emergency)
    {
        LogStep(nameof(OnEmergencyStarted));
        SendAnalytics("STARTED", emergency);
    }

    /// <summary>Sends home the patients who still queue at offices. The queues stay open, since the shelter pets use them, too.</summary>
    public void OnEmergencyFinished(EmergencyController emergency)
    {
        LogStep(nameof(OnEmergencyFinished));
        statistics.AddInt("COMPLETED_EMERGENCIES_COUNT", 1);
        foreach (var office in zones.All<OfficeRoomController>()) SendPatientsHome(office.EmergencyQueue, emergency.Model.UniqueId);
        menu.TryRefresh();
        booster.TryHide();
    }

    public void OnEmergencyRewardsCollected(EmergencyController emergency)
    {
        LogStep(nameof(OnEmergencyRewardsCollected));
        statistics.AddInt("COLLECTED_EMERGENCIES_COUNT", 1);
        SendAnalytics($"{emergency.Model.UnlockedRewards.Count()}_REWARDS", emergency, "Finished");
        rewards.ApplyRewards(emergency);
    }

    public void OnEmergencyPatientHealed() => menu.TryRefresh();

    private static void SendPatientsHome(ZoneQueueSubController queue, int emergencyId)
    {
        // From the last to the first, since a patient who leaves is removed from the queue.
        for (var i = queue.Length - 1; i >= 0; i--)
            if (queue.queueController?.ElementAt(i) is ClientController client && client.ClientModel.EmergencyId == emergencyId)
                client.OnCloseQueue();
    }

    private void LogStep(string step) => world.Log.Info($"#Emergencies# {step}");

    private void SendAnalytics(string analyticsEvent, EmergencyController emergency, params string[] moreCategories)
    {
        var days = session.GetDaysSinceFirstSession();
        foreach (var emergencyCategory in (string[])[emergency.Model.StaticModel.id, "Any"])
            analytics.SendPaxEvent(analyticsEvent, [AnalyticsConstants.CAT_EMERGENCIES, emergencyCategory, .. moreCategories], days);
    }
}
