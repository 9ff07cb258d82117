using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// The level of a room and its furniture. Once all of that is there it shows the next level, if there is one: its price, what is in
/// the way, or how far the builders are.
/// </summary>
public sealed class RoomInfoWidgetSimplified : Component
{
    /// <summary>Kept free for the button, so that nothing below moves when it comes.</summary>
    private const float ButtonHeight = 60, Natural = -1;

    private Arrangement _row = null!;
    private Label _levelLabel = null!, _nextLevelLabel = null!;
    private LevelProgressWidget _progressWidget = null!;
    private ExtendButtonWidget _nextLevelButton = null!;
    private ZoneUnderConstructionWidget _zoneUnderConstructionWidget = null!;
    private SolvePanelWidget _solvePanel = null!;

    [Inject] private readonly UIZonesAdapter _zones = null!;

    /// <summary>After the player has asked for the next level.</summary>
    public Action? OnZoneLevelUp { get; set; }

    public void SetData(BaseRoomController zone)
    {
        var isUpgrading = zone.Build.IsBuilding;
        var canLevelUp = _zones.CanShowLevelUp(zone) && !isUpgrading;
        var isBlocked = canLevelUp && !_zones.AreZoneDependenciesMet(zone);
        _levelLabel.Localize("UI_LEVEL_X", "", zone.model.level);
        _nextLevelLabel.Text = zone.IsComplete ? World.Texts.Get("UI_MAX_LEVEL")
            : canLevelUp || isUpgrading ? $"{zone.model.level}<sprite name=triangle>{zone.model.NextLevel}" : "";

        _nextLevelLabel.Object.ActiveSelf = _nextLevelLabel.Text != "";
        _progressWidget.Object.ActiveSelf = !canLevelUp && !isUpgrading && !zone.IsComplete;
        if (_progressWidget.Object.ActiveSelf) _progressWidget.SetData(zone.Improvements);
        _nextLevelButton.Object.ActiveSelf = canLevelUp && !isBlocked;
        _zoneUnderConstructionWidget.Object.ActiveSelf = isUpgrading;
        _solvePanel.Object.ActiveSelf = isBlocked;
        _row.High(isUpgrading || isBlocked ? Natural : ButtonHeight);
        if (isUpgrading) _zoneUnderConstructionWidget.SetData(zone);
        else if (isBlocked) _solvePanel.SetData(zone);
        else if (canLevelUp)
        {
            _nextLevelButton.SetData(zone);
            _nextLevelLabel.Text += $"  {_nextLevelButton.Time}\n{_zones.GetNextLevelGain(zone)}";
        }
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        ui.Panel(
            _row = ui.Row(
                _levelLabel = ui.Label("Level", TextStyle.Title),
                _nextLevelLabel = ui.Label("NextLevel", TextStyle.Second).Share(),
                _progressWidget = ui.Part<LevelProgressWidget>().Share(),
                _nextLevelButton = ui.Part<ExtendButtonWidget>(button => (button.HasTimeBelow, button.OnExtendButtonClicked) =
                    (false, () => OnZoneLevelUp?.Invoke())).Wide(134)),
            _zoneUnderConstructionWidget = ui.Part<ZoneUnderConstructionWidget>(site => site.IsUpgrade = true),
            _solvePanel = ui.Part<SolvePanelWidget>()).Pad(16, 16, 30, 12);
    }
}
