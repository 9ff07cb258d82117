using Torvane.Cameras;
using Torvane.UI;

namespace Pax.Tests.Game;

/// <summary>Tests the events that the game sends to guides. The test itself takes the place of the guides' system.</summary>
public sealed class GameplayEventsTests : ITutorialsSystem, IDisposable
{
    private readonly Practice _practice = new();
    private readonly GameplayEventsListener _events;
    private readonly List<string> _heard = [];

    public GameplayEventsTests()
    {
        _events = new GameplayEventsListener(this);
        _practice.World.Scenes.Find("Game")!.Services!.Fill(_events);
        _practice.CloseMenus();
    }

    public void Dispose() => _practice.Dispose();

    public bool IsAnyTutorialRunning { get; set; } = true;
    public bool IsEnabled => true;
    TutorialController? ITutorialsSystem.ActiveTutorial => null;
    void ITutorialsSystem.Initialize() { }
    void ITutorialsSystem.Dispose() { }
    void ITutorialsSystem.Enable() { }
    bool ITutorialsSystem.TryStartTutorial(IEnumerable<string> ids) => false;
    bool ITutorialsSystem.TryStartTutorial(string id) => false;
    bool ITutorialsSystem.TryStartAnyTutorial() => false;
    void ITutorialsSystem.CompleteActiveTutorial() { }
    void ITutorialsSystem.SendEvent(string eventName) => _heard.Add(eventName);

    [Fact]
    public void Events_of_the_game_reach_guides_and_listeners_with_the_expected_ids()
    {
        var office = (OfficeRoomController)_practice.Get<IZonesSystem>().Find("CONSULTATION_01")!;
        var desk = office.Improvements.GetAllImprovements().First(piece => piece is { Level: 0, IsAtMaxLevel: false });
        while (office.Improvements.CurrentTier!.LevelUpImprovement(desk.staticModel.id)) { }
        var menu = _practice.World.Scenes.FindAll<BinaryChoicePopup>(includeInactive: true)[0];
        (string Heard, Action Happens)[] cases =
        [
            ("UI/OPEN/BinaryChoicePopup, UI/OPEN/ANY", () => _events.OnMenuDidOpen(menu)),
            ("UI/CLOSE/BinaryChoicePopup, UI/CLOSE/ANY, UI/CLOSE/ALL", () => _events.OnMenuDidClose(menu, isLast: true)),
            ("UI/SUBMENU_SELECTED/2", () => _events.OnSubMenuSelected(2)),
            ("ZONE_UPGRADED/CONSULTATION_01/1", () => _events.OnZoneUpgradeStarted(office)),
            ("ZONE_BUILD_START/CONSULTATION_01", () => _events.OnZoneBuildStarted(office)),
            ("ZONE_BUILT/CONSULTATION_01", () => _events.OnZoneBuildFinished(office)),
            ($"OFFICE_ROOM/IMPROVEMENT_UPGRADED, IMPROVEMENT_UPGRADED_MAX, IMPROVEMENT/CONSULTATION_01/{desk.staticModel.id}/{desk.Level}",
                () => _events.OnZoneImprovementUpgraded(office.Id, desk.staticModel.id)),
            ("REPUTATION/ON/MORE_TIPS, REPUTATION/ON/ANY", () => _events.OnReputationUpgradeToggled("MORE_TIPS", isOn: true)),
            ("SKILLS/SELECTED/ESPRESSO, SKILLS/SELECTED/ANY", () => _events.OnSkillSelected("ESPRESSO")),
        ];
        foreach (var (heard, happens) in cases)
        {
            happens();
            Assert.Equal(heard, string.Join(", ", _heard));
            _heard.Clear();
        }

        IsAnyTutorialRunning = false;
        var before = GC.GetAllocatedBytesForCurrentThread();
        _events.OnZoneUpgradeStarted(office);
        _events.OnMenuDidOpen(menu);
        Assert.Equal((0, 0), (GC.GetAllocatedBytesForCurrentThread() - before, _heard.Count));

        var others = new List<string>();
        _events.OnGameplayEvent += others.Add;
        _events.OnOfficeProcedureStarted("RAY");
        Assert.Equal(["PROCEDURE/STARTED/RAY"], others);
    }

    /// <summary>A zoom that the player changes while the menu is open is not kept.</summary>
    [Fact]
    public void The_camera_zooms_out_while_the_skills_menu_is_open_and_then_returns_to_its_old_zoom()
    {
        var camera = _practice.Get<IPaxCameraService>();
        var skills = _practice.Get<MiradorSkillMenuController>();
        camera.ZoomFactor = 0.3f;
        skills.ShowMenu();
        _practice.World.Play(1);
        Assert.Equal(1, camera.ZoomFactor, 0.01f);
        camera.ZoomFactor = 0.6f;
        skills.HideMenu();
        _practice.World.Play(1);
        Assert.Equal(0.3f, camera.ZoomFactor, 0.01f);
    }
}
