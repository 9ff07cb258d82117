using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>What the practice does when an emergency is announced, begins, ends and is collected.</summary>
public sealed class EmergenciesEventsListener(
    EmergenciesRewardsService rewards, StatisticsSystem statistics, IPaxAnalyticsService analytics, ISessionService session,
    IZonesSystem zones, World world, EmergencyReadyPopupController news, EmergenciesMenuController menu,
    EmergenciesBoosterPopupController booster)
{
    public void OnEmergencyReady(EmergencyController emergency)
    {
        Note(nameof(OnEmergencyReady));
        statistics.AddInt("GENERATED_EMERGENCIES_COUNT", 1);
        news.ShowMenu(emergency);
    }

    public void OnEmergencyStarted(EmergencyController emergency)
    {
        Note(nameof(OnEmergencyStarted));
        Report("STARTED", emergency);
    }

    /// <summary>Whoever still waits in a line goes home. The lines stay open: guests of the garden use them too.</summary>
    public void OnEmergencyFinished(EmergencyController emergency)
    {
        Note(nameof(OnEmergencyFinished));
        statistics.AddInt("COMPLETED_EMERGENCIES_COUNT", 1);
        foreach (var office in zones.All<OfficeRoomController>()) SendHome(office.EmergencyQueue, emergency.Model.UniqueId);
        menu.TryRefresh();
        booster.TryHide();
    }

    public void OnEmergencyRewardsCollected(EmergencyController emergency)
    {
        Note(nameof(OnEmergencyRewardsCollected));
        statistics.AddInt("COLLECTED_EMERGENCIES_COUNT", 1);
        Report($"{emergency.Model.UnlockedRewards.Count()}_REWARDS", emergency, "Finished");
        rewards.ApplyRewards(emergency);
    }

    public void OnEmergencyPatientHealed() => menu.TryRefresh();

    private static void SendHome(ZoneQueueSubController line, int emergencyId)
    {
        for (var place = line.Length - 1; place >= 0; place--)
            if (line.queueController?.ElementAt(place) is ClientController { ClientModel.EmergencyId: { } id } client && id == emergencyId)
                client.OnCloseQueue();
    }

    private void Note(string what) => world.Log.Info($"#Emergencies# {what}");

    private void Report(string what, EmergencyController emergency, params string[] more)
    {
        foreach (var which in (string[])[emergency.Model.StaticModel.id, "Any"])
            analytics.SendPaxEvent(what, [AnalyticsConstants.CAT_EMERGENCIES, which, .. more], session.GetDaysSinceFirstSession());
    }
}
