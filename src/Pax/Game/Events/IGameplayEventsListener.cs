using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>Told of what happens in play, so that guides hear what they wait for.</summary>
public interface IGameplayEventsListener
{
    /// <summary>In the words that guides hear, for whoever else wants to know.</summary>
    event Action<string>? OnGameplayEvent;

    void OnMenuDidOpen(Menu menu);
    void OnMenuDidClose(Menu menu, bool isLast);
    void OnSubMenuSelected(int index);
    void OnButtonClicked();

    void OnZoneBuildStarted(ZoneController zone);
    void OnZoneBuildFinished(ZoneController zone);
    void OnZoneUpgradeStarted(ZoneController zone);
    void OnZoneImprovementUpgraded(string zoneId, string improvementId);

    void OnOfficeProcedureStarted(string procedureType);
    void OnOfficeProcedureFinished(string procedureType);

    /// <summary>The library has a season's case.</summary>
    void OnCaseTaken();

    /// <summary>Its client is there, and it can be looked into.</summary>
    void OnCaseInvestigationStarted();

    /// <summary>Levels count from 0, visual ones from 1.</summary>
    void OnReputationLevelUp(int level, int visualLevel);
    void OnReputationUpgradeToggled(string upgradeId, bool isOn);
    void OnInvestigationFinished(string investigationId);

    void OnEmployeeHired(string employeeType);
    void OnLawyerHired();

    void OnSkillSelected(string skillId);
    void OnSkillDeselected(string skillId);
    void OnSkillActivated();
    void OnSkillUsed(string skillId);

    /// <summary>The van leaves.</summary>
    void OnRescueStarted();
    void OnRescueTimeFinished();
}
