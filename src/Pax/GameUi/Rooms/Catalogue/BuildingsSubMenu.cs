using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

public enum eRoomInfoWidgetState { BUILT = 1, UPGRADING, NEEDSOLVE, LOCKED = 5, NOT_BUILT }

/// <summary>The rooms of one category as a list, each with what can be done about it.</summary>
public sealed class BuildingsSubMenu : SubMenu
{
    private const float ScrollSeconds = 0.2f;

    private Label _categoryLabel = null!;
    private ScrollView _scrollRect = null!;
    private Repeated<RoomInfoWidget> _widgets = null!;

    [Inject] private readonly UIZonesAdapter _zones = null!;

    public string Category { get; set; } = "";

    public override void Refresh()
    {
        _categoryLabel.Text = _zones.GetZoneGroupName(Category);
        _widgets.Show([.. _zones.GetCategoryZonesOrdered(Category).OfType<BaseRoomController>()], static (row, room) => row.SetData(room));
    }

    public void ScrollToZone(string zoneId)
    {
        for (var i = 0; i < _widgets.Count; i++)
            if (_widgets[i].Zone.model.id == zoneId) _scrollRect.SmoothScrollToCenter(_widgets[i].Object.Area!, ScrollSeconds);
    }

    protected override void Compose(Layout ui)
    {
        _categoryLabel = ui.Label("Category", TextStyle.Title);
        _scrollRect = ui.List("RoomRows");
        _widgets = new Repeated<RoomInfoWidget>(_scrollRect.Content!, static (layout, _) => layout.Part<RoomInfoWidget>());
    }
}

/// <summary>A room in a list.</summary>
public sealed class RoomInfoWidget : Component
{
    private Picture _icon = null!;
    private Label _name = null!, _note = null!;
    private ExtendButtonWidget _levelUp = null!;
    private ZoneUnderConstructionWidget _construction = null!;
    private SolvePanelWidget _solve = null!;

    [Inject] private readonly UIZonesAdapter _zones = null!;
    [Inject] private readonly PaxZoneDependenciesService _dependencies = null!;

    public BaseRoomController Zone { get; private set; } = null!;
    public eRoomInfoWidgetState State { get; private set; }

    public void SetData(BaseRoomController zone)
    {
        Zone = zone;
        State = StateOf(zone.Build.IsBuilding, zone.IsBuilt, zone.Improvements.Progress >= 1, _dependencies.AreAllDependenciesMet(zone));
        _icon.Image = _zones.GetZoneBuildIconSmall(zone);
        _name.Text = _zones.GetNameWithNumber(zone.model.id);
        _note.Text = State == eRoomInfoWidgetState.LOCKED ? _zones.GetZoneDependencyTextLong(zone) : _zones.GetZoneCurrentLevelLabel(zone);
        _levelUp.Object.ActiveSelf = State is eRoomInfoWidgetState.BUILT or eRoomInfoWidgetState.NOT_BUILT && _zones.CanShowLevelUp(zone);
        _construction.Object.ActiveSelf = State == eRoomInfoWidgetState.UPGRADING;
        _solve.Object.ActiveSelf = State == eRoomInfoWidgetState.NEEDSOLVE;
        if (_levelUp.Object.ActiveSelf) _levelUp.SetData(zone);
        if (_construction.Object.ActiveSelf) _construction.SetData(zone);
        if (_solve.Object.ActiveSelf) _solve.SetData(zone);
    }

    /// <summary>Furniture that is still missing comes before whatever blocks the next level.</summary>
    public static eRoomInfoWidgetState StateOf(bool isBuilding, bool isBuilt, bool isFurnished, bool areDependenciesMet) =>
        isBuilding ? eRoomInfoWidgetState.UPGRADING
        : isBuilt ? isFurnished && !areDependenciesMet ? eRoomInfoWidgetState.NEEDSOLVE : eRoomInfoWidgetState.BUILT
        : areDependenciesMet ? eRoomInfoWidgetState.NOT_BUILT : eRoomInfoWidgetState.LOCKED;

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _icon = ui.Icon("map", 46);
        (_name, _note) = (ui.Label("RoomName", TextStyle.RowTitle), ui.Label("Note", TextStyle.Second));
        _levelUp = ui.Part<ExtendButtonWidget>(button => button.ButtonName = "ListLevelUpButton").Wide(134);
        var row = ui.Row(_icon, ui.Column(_name, _note).Gap(1).Share(), _levelUp).Gap(12);
        _construction = ui.Part<ZoneUnderConstructionWidget>(site => (site.Prefix, site.IsUpgrade) = ("List", true));
        _solve = ui.Part<SolvePanelWidget>(panel => panel.IsInCatalogue = true);
        ui.Panel(row, _construction, _solve);
    }
}
