using Pax.Engine;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>
/// Hears of whatever happens in play, and puts it into the words that guides wait for: nobody puts them together while nobody listens.
/// It also counts what goals are about, reports to analytics, refreshes a room after a purchase, and looks after the season whenever a
/// menu closes.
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

    public void OnMenuDidOpen(Menu menu) => Send(GuideEvents.MenuOpened, menu.Name, "ANY");

    public void OnMenuDidClose(Menu menu, bool isLast)
    {
        Send(GuideEvents.MenuClosed, menu.Name, "ANY");
        _seasonPrizes.CheckPrizeClaim();
        _seasonEnd.TryShowEndDialog();
        if (isLast) Send(GuideEvents.AllMenusClosed, "");
    }

    public void OnSubMenuSelected(int index)
    {
        if (IsHeard) Send(GuideEvents.PageChosen, $"{index}");
    }

    public void OnButtonClicked() => Send(GuideEvents.ButtonPressed, "");

    public void OnZoneBuildStarted(ZoneController zone) => Send(GuideEvents.BuildStarted, zone.model.id);

    public void OnZoneBuildFinished(ZoneController zone)
    {
        _statistics.OnZoneLevelUp(zone.model);
        _analyticsProvider.SendEvent(new ZoneBuildEvent(zone));
        Send(GuideEvents.BuildFinished, zone.model.id);
    }

    public void OnZoneUpgradeStarted(ZoneController zone)
    {
        if (IsHeard) Send(GuideEvents.UpgradeStarted, $"{zone.model.id}/{zone.model.level}");
    }

    public void OnZoneImprovementUpgraded(string zoneId, string improvementId)
    {
        if (_zones.Find(zoneId) is not BaseRoomController zone) return;
        zone.CheckUpgradableZoneView();
        zone.RefreshAfterImprovementUpgrade();
        Send(GuideEvents.FurnitureBought, "");
        if (zone is not OfficeRoomController || zone.Improvements.GetImprovement(improvementId) is not { } improvement) return;
        if (improvement.IsAtMaxLevel) Send(GuideEvents.FurnitureComplete, "");
        if (IsHeard) Send(GuideEvents.FurnitureLevel, $"{zoneId}/{improvementId}/{improvement.Level}");
        if (improvement.Level == 1) zone.RefreshZoneLogic();
    }

    public void OnReputationLevelUp(int level, int visualLevel) => _analytics.SendPaxEvent(
        $"{visualLevel}", [AnalyticsConstants.CAT_REPUTATION, "Level"], _sessions.GetDaysSinceFirstSession());

    public void OnReputationUpgradeToggled(string upgradeId, bool isOn)
    {
        Send(isOn ? GuideEvents.UpgradeSwitchedOn : GuideEvents.UpgradeSwitchedOff, upgradeId, "ANY");
        _analytics.SendPaxEvent(
            upgradeId, [AnalyticsConstants.CAT_REPUTATION, AnalyticsConstants.CAT_REPUTATION_UPGRADE, isOn ? "On" : "Off"]);
    }

    public void OnOfficeProcedureStarted(string procedureType) => Send(GuideEvents.ProcedureStarted, procedureType);
    public void OnOfficeProcedureFinished(string procedureType) => Send(GuideEvents.ProcedureFinished, procedureType);
    public void OnCaseTaken() => Send(GuideEvents.CaseTaken, "");
    public void OnCaseInvestigationStarted() => Send(GuideEvents.CaseInvestigationStarted, "");
    public void OnInvestigationFinished(string investigationId) => tutorials.TryStartAnyTutorial();
    public void OnEmployeeHired(string employeeType) => Send(GuideEvents.EmployeeHired, employeeType);
    public void OnLawyerHired() => Send(GuideEvents.LawyerHired, "");
    public void OnSkillSelected(string skillId) => Send(GuideEvents.SkillSelected, skillId, "ANY");
    public void OnSkillDeselected(string skillId) => Send(GuideEvents.SkillDeselected, skillId, "ANY");
    public void OnSkillActivated() => Send(GuideEvents.SkillActivated, "");

    public void OnSkillUsed(string skillId)
    {
        _world.Preferences.Set(SkillWasUsed, 1);
        Send(GuideEvents.SkillUsed, "ANY");
    }

    public void OnRescueStarted() => Send(GuideEvents.RescueStarted, "");
    public void OnRescueTimeFinished() => Send(GuideEvents.RescueTimeFinished, "");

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
