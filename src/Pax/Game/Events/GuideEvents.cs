using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>
/// What guides can wait for. One that ends in a stroke goes on with whom it is about, and most of those also come with ANY.
/// </summary>
public static class GuideEvents
{
    public const string
        ButtonPressed = TxtCommandClick.AnyPress,
        MenuOpened = "UI/OPEN/", MenuClosed = "UI/CLOSE/", AllMenusClosed = "UI/CLOSE/ALL", PageChosen = "UI/SUBMENU_SELECTED/",
        BuildStarted = "ZONE_BUILD_START/", BuildFinished = "ZONE_BUILT/", UpgradeStarted = "ZONE_UPGRADED/",
        FurnitureBought = "OFFICE_ROOM/IMPROVEMENT_UPGRADED", FurnitureComplete = "IMPROVEMENT_UPGRADED_MAX",
        FurnitureLevel = "IMPROVEMENT/",
        UpgradeSwitchedOn = "REPUTATION/ON/", UpgradeSwitchedOff = "REPUTATION/OFF/",
        ProcedureStarted = "PROCEDURE/STARTED/", ProcedureFinished = "PROCEDURE/FINISHED/",
        CaseTaken = "CASE/TAKEN", CaseInvestigationStarted = "CASE/INVESTIGATION_START",
        EmployeeHired = "EMPLOYEE/HIRED/", LawyerHired = "LAWYER/HIRED",
        SkillSelected = "SKILLS/SELECTED/", SkillDeselected = "SKILLS/DESELECTED/",
        SkillActivated = "SKILL_ACTIVATED", SkillUsed = "SKILLS/USED/",
        RescueStarted = "RESCUE_STARTED", RescueTimeFinished = "RESCUE_TIME_FINISHED";
}
