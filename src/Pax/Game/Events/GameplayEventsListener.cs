using Pax.Engine;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>
/// Puts what happens into the words that guides wait for: nobody puts them together while nobody listens. After a purchase it also
/// refreshes the room.
/// </summary>
public sealed class GameplayEventsListener(ITutorialsSystem tutorials) : IGameplayEventsListener
{
    /// <summary>Kept on this device: whoever has used a skill needs no lesson about them.</summary>
    internal const string SkillWasUsed = "CONSUMABLE_USED";

    [Inject] private readonly IZonesSystem _zones = null!;
    [Inject] private readonly PaxStatisticsService _statistics = null!;
    [Inject] private readonly IAnalyticsProvider _analyticsProvider = null!;
    [Inject] private readonly IPaxAnalyticsService _analytics = null!;
    [Inject] private readonly ISessionService _sessions = null!;
    [Inject] private readonly PaxSeasonPrizeClaimService _seasonPrizes = null!;
    [Inject] private readonly PaxSeasonEndDialogService _seasonEnd = null!;
    [Inject] private readonly World _world = null!;

    public event Action<string>? OnGameplayEvent;

    public void OnMenuDidOpen(Menu menu) => Send("UI/OPEN/", menu.Name, "ANY");

    public void OnMenuDidClose(Menu menu, bool isLast)
    {
        Send("UI/CLOSE/", menu.Name, "ANY");
        _seasonPrizes.CheckPrizeClaim();
        _seasonEnd.TryShowEndDialog();
        if (isLast) Send("UI/CLOSE/", "ALL");
    }

    public void OnSubMenuSelected(int index)
    {
        if (IsHeard) Send("UI/SUBMENU_SELECTED/", $"{index}");
    }

    public void OnButtonClicked() => Send(TxtCommandClick.AnyPress, "");

    public void OnZoneBuildStarted(ZoneController zone) => Send("ZONE_BUILD_START/", zone.model.id);

    public void OnZoneBuildFinished(ZoneController zone)
    {
        _statistics.OnZoneLevelUp(zone.model);
        _analyticsProvider.SendEvent(new ZoneBuildEvent(zone));
        Send("ZONE_BUILT/", zone.model.id);
    }

    public void OnZoneUpgradeStarted(ZoneController zone)
    {
        if (IsHeard) Send("ZONE_UPGRADED/", $"{zone.model.id}/{zone.model.level}");
    }

    public void OnZoneImprovementUpgraded(string zoneId, string improvementId)
    {
        if (_zones.Find(zoneId) is not BaseRoomController zone) return;
        zone.CheckUpgradableZoneView();
        zone.RefreshAfterImprovementUpgrade();
        Send("OFFICE_ROOM/IMPROVEMENT_UPGRADED", "");
        if (zone is not OfficeRoomController || zone.Improvements.GetImprovement(improvementId) is not { } improvement) return;
        if (improvement.IsAtMaxLevel) Send("IMPROVEMENT_UPGRADED_MAX", "");
        if (IsHeard) Send("IMPROVEMENT/", $"{zoneId}/{improvementId}/{improvement.Level}");
        if (improvement.Level == 1) zone.RefreshZoneLogic();
    }

    public void OnReputationLevelUp(int level, int visualLevel) => _analytics.SendPaxEvent(
        $"{visualLevel}", [AnalyticsConstants.CAT_REPUTATION, "Level"], _sessions.GetDaysSinceFirstSession());

    public void OnReputationUpgradeToggled(string upgradeId, bool isOn)
    {
        Send(isOn ? "REPUTATION/ON/" : "REPUTATION/OFF/", upgradeId, "ANY");
        _analytics.SendPaxEvent(
            upgradeId, [AnalyticsConstants.CAT_REPUTATION, AnalyticsConstants.CAT_REPUTATION_UPGRADE, isOn ? "On" : "Off"]);
    }

    public void OnOfficeProcedureStarted(string procedureType) => Send("PROCEDURE/STARTED/", procedureType);
    public void OnOfficeProcedureFinished(string procedureType) => Send("PROCEDURE/FINISHED/", procedureType);
    public void OnCaseTaken() => Send("CASE/TAKEN", "");
    public void OnCaseInvestigationStarted() => Send("CASE/INVESTIGATION_START", "");
    public void OnInvestigationFinished(string investigationId) => tutorials.TryStartAnyTutorial();
    public void OnEmployeeHired(string employeeType) => Send("EMPLOYEE/HIRED/", employeeType);
    public void OnLawyerHired() => Send("LAWYER/HIRED", "");
    public void OnSkillSelected(string skillId) => Send("SKILLS/SELECTED/", skillId, "ANY");
    public void OnSkillDeselected(string skillId) => Send("SKILLS/DESELECTED/", skillId, "ANY");
    public void OnSkillActivated() => Send("SKILL_ACTIVATED", "");

    public void OnSkillUsed(string skillId)
    {
        _world.Preferences.Set(SkillWasUsed, 1);
        Send("SKILLS/USED/", "ANY");
    }

    public void OnRescueStarted() => Send("RESCUE_STARTED", "");
    public void OnRescueTimeFinished() => Send("RESCUE_TIME_FINISHED", "");

    private bool IsHeard => tutorials.IsAnyTutorialRunning || OnGameplayEvent is not null;

    private void Send(string what, params ReadOnlySpan<string> whom)
    {
        if (!IsHeard) return;
        foreach (var one in whom)
        {
            var eventId = what + one;
            tutorials.SendEvent(eventId);
            _world.Log.Tell(OnGameplayEvent, listener => listener(eventId), eventId);
        }
    }
}
