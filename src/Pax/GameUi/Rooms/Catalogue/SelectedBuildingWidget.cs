using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;
using static Torvane.Pax.GameUi.eBuildingSquareWidgetState;

namespace Torvane.Pax.GameUi;

/// <summary>The room that is selected in the catalogue, and what can be done about it now.</summary>
public sealed class SelectedBuildingWidget : Component
{
    private const float SecondsToSite = 0.5f;

    private Picture _icon = null!;
    private Label _nameLabel = null!, _descriptionLabel = null!, _noteLabel = null!;
    private ProgressBar _furnitureBar = null!;
    private ButtonBase _goToRoom = null!;
    private ExtendButtonWidget _extend = null!;
    private ZoneUnderConstructionWidget _construction = null!;
    private SolvePanelWidget _solve = null!;
    private BuildingSquareWidget? _tile;
    private eBuildingSquareWidgetState? _shown;

    [Inject] private readonly UIZonesAdapter _zones = null!;
    [Inject] private readonly ISolveService _solveService = null!;
    [Inject] private readonly ZoneCamera _camera = null!;

    public BaseRoomController? Zone => _tile?.Zone;

    public void SetData(BuildingSquareWidget tile)
    {
        _tile = tile;
        var zone = tile.Zone;
        _icon.Image = _zones.GetZoneIcon(zone);
        Refresh();
    }

    /// <summary>Call it after the tiles were refreshed: it reads the state of the selected one.</summary>
    public void Refresh()
    {
        if (_tile is not { Zone: var zone, State: var state }) return;
        _shown = state;
        _icon.Finish = zone.IsBuilt || state is UPGRADING ? Finish.Plain : Finish.Grey;
        var level = zone.IsBuilt ? $"  {Theme.Neutral.Tag}{_zones.GetZoneCurrentLevelLabel(zone)}" : "";
        _nameLabel.Text = _zones.GetNameWithNumber(zone.model.id) + level;
        var wantsFurniture = zone.Improvements.Progress < 1;
        Show(_furnitureBar, state is IMPROVEMENTS_NEEDED or MAXED && wantsFurniture);
        Show(_goToRoom, _furnitureBar.Object.ActiveSelf || state is MAXED);
        Show(_extend, state is UPGRADEABLE or BUILDABLE or BUILDABLE_NO_MONEY || state is IMPROVEMENTS_NEEDED && !wantsFurniture);
        Show(_construction, state is UPGRADING);
        Show(_solve, state is SOLVE_NEEDED or UNBUILT_SOLVE_NEEDED);
        Show(_noteLabel, !_furnitureBar.Object.ActiveSelf && state is not (UPGRADING or SOLVE_NEEDED or UNBUILT_SOLVE_NEEDED));

        _furnitureBar.Value = zone.Improvements.Progress;
        _furnitureBar.Label.Text = zone.Improvements.GetProgressPrizes().Length > 0 ? "" : zone.Improvements.Progress.ToDotSeparated("P0");
        var gain = _extend.Object.ActiveSelf && zone.IsBuilt ? _zones.GetNextLevelGain(zone) : "";
        _descriptionLabel.Text = gain == "" ? _zones.GetZoneDescription(zone) : gain;
        if (_extend.Object.ActiveSelf) _extend.SetData(zone);
        if (_construction.Object.ActiveSelf) _construction.SetData(zone);
        if (_solve.Object.ActiveSelf) _solve.SetData(zone);
        _noteLabel.Text = state switch
        {
            MAXED when !wantsFurniture => World.Texts.Get("UI_MAX_LEVEL"),
            UNBUILT => _zones.GetZoneDependencyTextLong(zone),
            _ => _extend.Object.ActiveSelf ? _extend.Time : "",
        };

        static void Show(Component part, bool isShown) => part.Object.ActiveSelf = isShown;
    }

    /// <summary>Only the balance has changed: prices look after themselves.</summary>
    public void RefreshMoney()
    {
        if (_tile?.State != _shown) Refresh();
    }

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        ui.Panel(
            ui.Row(_icon = ui.Icon("map", 64),
                ui.Column(
                    _nameLabel = ui.Label("RoomName", TextStyle.RowTitle),
                    _descriptionLabel = ui.Label("Description", TextStyle.Second).TwoLines()).Gap(2).Share()).Gap(12),
            ui.Row(
                _furnitureBar = ui.Progress("FurnitureBar", "gold").Share(),
                _noteLabel = ui.Label("Note", TextStyle.Condition).Share(),
                _goToRoom = ui.Button("GoToRoomButton", "UI_SHOW_ME", Go).Size(120, 46),
                _extend = ui.Part<ExtendButtonWidget>(button =>
                {
                    button.ButtonName = "CatalogueLevelUpButton";
                    button.TimeUnits = -1;
                    button.HasTimeBelow = false;
                    button.OnExtendButtonClicked = ShowSite;
                }).Wide(150),
                _construction = ui.Part<ZoneUnderConstructionWidget>(
                    site =>
                    {
                        site.Prefix = "Catalogue";
                        site.IsUpgrade = true;
                    }).Share(),
                _solve = ui.Part<SolvePanelWidget>(panel => panel.IsInCatalogue = true).Share()).High(GameLayout.ActionHeight));
    }

    /// <summary>Beside the catalogue one sees the builders come.</summary>
    private void ShowSite()
    {
        if (Zone is { } zone) _camera.LookAt(zone, SecondsToSite);
    }

    private void Go()
    {
        if (Zone is { } zone) _solveService.FocusOnZone(zone.model.id);
    }
}
