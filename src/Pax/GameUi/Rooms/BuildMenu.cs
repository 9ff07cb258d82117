using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// The menu of a zone that isn't built yet. It shows a description and the price, the unmet requirement, or the progress of the builders,
/// and closes when the zone is built.
/// </summary>
public sealed class BuildMenu : PaxMenu
{
    private Label _descriptionLabel = null!, _buildTimeLabel = null!;
    private Picture _icon = null!;
    private BuyButton _buildButton = null!;
    private ZoneUnderConstructionWidget _construction = null!;
    private SolvePanelWidget _solvePanel = null!;
    private Arrangement _offer = null!;

    [Inject] private readonly UIZonesAdapter _zones = null!;
    [Inject] private readonly BuildMenuController _controller = null!;
    [Inject] private readonly UpgradeSigns _signs = null!;

    /// <summary>All counters, since a build costs coins, needs builders and brings stars.</summary>
    public override HeaderTabs Tabs => HeaderTabs.All;

    public PaxZoneController? Zone { get; private set; }

    public void SetData(PaxZoneController zone)
    {
        Zone = zone;
        Refresh();
    }

    public override bool Shows(object thing) => thing == Zone;

    public override void Refresh()
    {
        if (Zone is not { } zone) return;
        Popup!.Icon.Image = _zones.GetHeaderIcon(zone);
        Popup.Title.Text = _zones.GetNameWithNumber(zone.model.id);
        _icon.Image = _zones.GetZoneBuildIcon(zone);
        _descriptionLabel.Text = _zones.GetZoneDescription(zone);
        var seconds = zone.model.GetBuildDuration(1);
        _buildTimeLabel.Localize(
            "UI_BUILD_TIME", "", seconds.ToShortReadableTime(World.Texts, maxTimeUnits: -1, TIME_UNIT.SECOND, TIME_UNIT.DAY));
        _buildTimeLabel.Object.ActiveSelf = seconds > 0;
        _offer.Align = Points.Right; // So that the button stays at the right when the time is hidden.
        var hasBuildBegun = zone.IsBuilt || zone.Build.IsBuilding;
        var isBlocked = !hasBuildBegun && !_zones.AreZoneDependenciesMet(zone);
        _construction.Object.ActiveSelf = hasBuildBegun;
        _offer.Object.ActiveSelf = !hasBuildBegun && !isBlocked;
        _solvePanel.Object.ActiveSelf = isBlocked;
        if (hasBuildBegun) _construction.SetData(zone);
        else if (isBlocked) _solvePanel.SetData(zone);
        else _buildButton.SetPrice(zone.GetBuildMoneyCost(1));
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.BelowRoom, "", "map",
        ui.Panel(ui.Row(_icon = ui.Icon("map", 84), _descriptionLabel = ui.Label("Description").Share()).Gap(14)),
        ui.Panel(ui.Row(
            _offer = ui.Row(
                _buildTimeLabel = ui.Label("BuildTime", TextStyle.RowTitle).Share(),
                _buildButton = ui.Buy("BuildButton", _controller.OnBuildButtonClick, key: "UI_BUILD")).Share(),
            _construction = ui.Part<ZoneUnderConstructionWidget>().Share(),
            _solvePanel = ui.Part<SolvePanelWidget>().Share()).High(GameLayout.ActionHeight)));

    protected override void TickInternal(float deltaTime)
    {
        if (Zone is { IsBuilt: true } or { IsForPlayer: false } && _uiSystem.CanHide(this)) _controller.HideMenu();
    }

    /// <summary>Outlines the zone in the city, since its roof may look like its neighbours', and hides the price signs.</summary>
    protected override void PreShow()
    {
        _signs.HidesPrices = true;
        Zone?.View?.ShowSkillTargetIndicator();
    }

    protected override void PreHide()
    {
        _signs.HidesPrices = false;
        Zone?.View?.HideSkillTargetIndicator();
    }
}

public sealed class BuildMenuController : MenuController<BuildMenu>, IZoneFolder
{
    [Inject] private readonly UIZonesAdapter _zones = null!;

    public bool TryShowMenu(PaxZoneController zone)
    {
        if (zone.IsBuilt || !zone.IsForPlayer) return false;
        menu.SetData(zone);
        ShowMenu();
        return true;
    }

    internal void OnBuildButtonClick()
    {
        if (menu.Zone is not { } zone) return;
        _zones.LevelUpZone(zone);
        menu.Refresh();
    }
}
