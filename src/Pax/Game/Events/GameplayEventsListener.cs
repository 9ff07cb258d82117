using Autofac;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>Puts what happens into the words that guides wait for. Nobody puts them together while no guide listens.</summary>
public sealed class GameplayEventsListener(ITutorialsSystem tutorials) : IGameplayEventsListener
{
    [Inject] private readonly IZonesSystem _zones = null!;
    [Inject] private readonly PaxStatisticsService _statistics = null!;
    [Inject] private readonly PaxUISystem _uiSystem = null!;
    [Inject] private readonly World _world = null!;
    [Inject(Optional = true)] private readonly ISkillsView? _skillsView = null;

    public void OnMenuWillOpen(Menu menu) => _skillsView?.OnMenuWillOpen(menu);
    public void OnMenuWillClose(Menu menu) => _skillsView?.OnMenuWillClose(menu);

    public void OnMenuDidOpen(Menu menu) => Send("UI/OPEN/", menu.Name, "ANY");

    public void OnMenuDidClose(Menu menu)
    {
        Send("UI/CLOSE/", menu.Name, "ANY");
        if (!_uiSystem.IsMenuOpen) Send("UI/CLOSE/", "ALL");
    }

    public void OnSubMenuSelected(int index) => Send("UI/SUBMENU_SELECTED/", $"{index}");
    public void OnButtonClicked() => Send("ON_BUTTON_CLICKED", "");

    public void OnZoneBuildStarted(ZoneController zone) => Send("ZONE_BUILD_START/", zone.model.id);

    public void OnZoneBuildFinished(ZoneController zone)
    {
        _statistics.OnZoneLevelUp(zone);
        Send("ZONE_BUILT/", zone.model.id);
    }

    public void OnZoneUpgradeStarted(ZoneController zone) => Send("ZONE_UPGRADED/", $"{zone.model.id}/{zone.model.level}");

    public void OnZoneImprovementUpgraded(string zoneId, string improvementId)
    {
        if (_zones.Find(zoneId) is not BaseRoomController zone) return;
        zone.CheckUpgradableZoneView();
        zone.RefreshAfterImprovementUpgrade();
        Send("OFFICE_ROOM/IMPROVEMENT_UPGRADED", "");
        if (zone is not OfficeRoomController || zone.Improvements.GetImprovement(improvementId) is not { } improvement) return;
        if (improvement.IsAtMaxLevel) Send("IMPROVEMENT_UPGRADED_MAX", "");
        Send("IMPROVEMENT/", $"{zoneId}/{improvementId}/{improvement.Level}");
        if (improvement.Level == 1) zone.RefreshZoneLogic();
    }

    public void OnReputationLevelUp(int level, int visualLevel) { }
    public void OnInvestigationFinished(string investigationId) => tutorials.TryStartAnyTutorial();
    public void OnEmployeeHired(string employeeType) => Send("EMPLOYEE/HIRED/", employeeType);
    public void OnLawyerHired() => Send("LAWYER/HIRED", "");
    public void OnSkillSelected(string skillId) => Send("SKILLS/SELECTED/", skillId, "ANY");
    public void OnSkillDeselected(string skillId) => Send("SKILLS/DESELECTED/", skillId, "ANY");
    public void OnSkillActivated() => Send("SKILL_ACTIVATED", "");

    public void OnSkillUsed(string skillId)
    {
        _world.Preferences.Set(TutorialConsumablesConditional.PreferenceId, 1);
        Send("SKILLS/USED/", "ANY");
    }

    private void Send(string what, params ReadOnlySpan<string> whom)
    {
        if (!tutorials.IsAnyTutorialRunning) return;
        foreach (var one in whom) tutorials.SendEvent(what + one);
    }
}

/// <summary>From far above while the player chooses where to use a skill.</summary>
public interface ISkillsView
{
    void OnMenuWillOpen(Menu menu);
    void OnMenuWillClose(Menu menu);
}

public sealed class GameplayEventsModule : GameModule
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<GameplayEventsListener>().As<IGameplayEventsListener>().SingleInstance();
}
