using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// The level of a room and its furniture. Once all of that is there it shows the next level, if there is one: its price, what is in
/// the way, or how far the builders are. A finished room keeps its stars.
/// </summary>
public sealed class RoomInfoWidgetSimplified : Component
{
    private Label _levelLabel = null!, _nextLevelLabel = null!;
    private LevelProgressWidget _progressWidget = null!;
    private ExtendButtonWidget _nextLevelButton = null!;
    private ZoneUnderConstructionWidget _zoneUnderConstructionWidget = null!;
    private SolvePanelWidget _solve = null!;

    [Inject] private readonly UIZonesAdapter _zones = null!;

    /// <summary>After the player has asked for the next level.</summary>
    public Action? OnZoneLevelUp { get; set; }

    public void SetData(BaseRoomController zone)
    {
        var isUpgrading = zone.Build.IsBuilding;
        var canLevelUp = _zones.CanShowLevelUp(zone) && !isUpgrading;
        var isBlocked = canLevelUp && !_zones.AreZoneDependenciesMet(zone);
        _levelLabel.Localize("UI_LEVEL_X", "", zone.model.level);
        var hasBar = !isUpgrading && zone.IsBuilt && zone.Improvements is { CurrentTier: not null } furniture
            && (furniture.Progress < 1 || zone.IsAtMaxLevel);
        _levelLabel.Object.ActiveSelf = !isUpgrading && (!canLevelUp || isBlocked); // Else it stands before the next one.
        _nextLevelLabel.Object.ActiveSelf = !isUpgrading && !hasBar && !isBlocked;
        _progressWidget.Object.ActiveSelf = hasBar;
        _nextLevelButton.Object.ActiveSelf = canLevelUp && !isBlocked;
        _zoneUnderConstructionWidget.Object.ActiveSelf = isUpgrading;
        _solve.Object.ActiveSelf = isBlocked;
        if (hasBar) _progressWidget.SetData(zone.Improvements);
        if (isUpgrading) _zoneUnderConstructionWidget.SetData(zone);
        if (_nextLevelButton.Object.ActiveSelf) _nextLevelButton.SetData(zone);
        if (isBlocked) _solve.SetData(zone);
        var levels = $"<b>{_levelLabel.Text}<sprite name=triangle>{zone.model.NextLevel}</b>";
        _nextLevelLabel.Text = zone.model.template.zoneType == PaxZonesConstants.DELIVERY_TYPE ? World.Texts.Get("UI_COUNTERS_FURNITURE")
            : zone.IsComplete ? World.Texts.Get("UI_MAX_LEVEL")
            : canLevelUp ? $"{levels}  {_nextLevelButton.Time}\n{_zones.GetNextLevelGain(zone)}"
            : _zones.GetZoneDescription(zone);
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _nextLevelLabel = ui.Label("NextLevel", TextStyle.Second).High(GameLayout.ActionHeight).Share();
        ui.Panel(
            ui.Row(
                _levelLabel = ui.Label("Level", TextStyle.Title),
                _nextLevelLabel,
                _progressWidget = ui.Part<LevelProgressWidget>().Share(),
                _nextLevelButton = ui.Part<ExtendButtonWidget>(button =>
                {
                    button.HasTimeBelow = false;
                    button.OnExtendButtonClicked = () => OnZoneLevelUp?.Invoke();
                }).Wide(134),
                _zoneUnderConstructionWidget = ui.Part<ZoneUnderConstructionWidget>(site => site.IsUpgrade = true).Share(),
                _solve = ui.Part<SolvePanelWidget>().Share()).High(GameLayout.ActionHeight)).Pad(16, 16, 30, 12);
    }
}
