using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>The folder of a room that stands: its level, its figures and its furniture.</summary>
public class BaseRoomMenu : PaxMenu
{
    private RoomInfoWidgetSimplified _roomInfoWidget = null!;
    private RoomStatsInfoDisplayer _statsInfoDisplayer = null!;
    private ZoneImprovementsListWidget _furniture = null!;
    private float _furnished;
    private bool _isOld;

    [Inject] protected readonly UIZonesAdapter _zones = null!;
    [Inject] private readonly NotificationsService _notificationsService = null!;

    /// <summary>What is bought here costs coins and builders, and brings stars.</summary>
    public override HeaderTabs Tabs => HeaderTabs.Purse | HeaderTabs.Builders | HeaderTabs.Reputation;

    protected BaseRoomController Room { get; private set; } = null!;

    public virtual void SetData(BaseRoomController room)
    {
        Room = room;
        (Popup!.Icon.Image, Popup.Title.Text) = (_zones.GetHeaderIcon(room), _zones.GetNameWithNumber(room.model.id));
        _furniture.SetData(room);
        Refresh();
    }

    /// <summary>As if the player had pressed that piece of furniture.</summary>
    public void Choose(string element) => _furniture.Choose(element);

    public virtual void Refresh()
    {
        _furnished = Room.Improvements.Progress;
        _furniture.Refresh();
        _roomInfoWidget.SetData(Room);
        ShowStats();
    }

    /// <summary>In the next frame: shelves fill many times a second.</summary>
    internal void RefreshSoon() => _isOld = true;

    /// <summary>Money may have gone into furniture, which changes everything else; prices look after themselves.</summary>
    public override void OnCurrencyRefresh()
    {
        if (_furnished == Room.Improvements.Progress) _furniture.Refresh();
        else Refresh();
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.BelowRoom, "", "map",
    [
        _roomInfoWidget = ui.Part<RoomInfoWidgetSimplified>(info => info.OnZoneLevelUp = Refresh),
        _statsInfoDisplayer = ui.Part<RoomStatsInfoDisplayer>(),
        .. ComposeParts(ui),
        _furniture = ui.Improvements(ShowStats),
    ]);

    /// <summary>What this kind of room has besides.</summary>
    protected virtual IEnumerable<Component> ComposeParts(Layout ui) => [];

    protected override void TickInternal(float deltaTime)
    {
        if (!_isOld) return;
        _isOld = false;
        Refresh();
    }

    protected override void PreHide()
    {
        _furniture.Leave();
        _notificationsService.RemoveNotificationsFromSource([Room, .. Room.Hierarchy.Children]); // Its desks were in sight, too.
    }

    /// <summary>With what the chosen piece of furniture would add.</summary>
    private void ShowStats() => _statsInfoDisplayer.SetData(Room, _furniture.Element);
}

/// <summary>Binds a menu to one room at a time.</summary>
public class BaseRoomMenuController<TMenu> : MenuController<TMenu> where TMenu : BaseRoomMenu
{
    protected BaseRoomController? Room { get; private set; }

    public void ShowMenu(BaseRoomController room)
    {
        SetData(room);
        ShowMenu();
    }

    public void SetData(BaseRoomController room)
    {
        Room = room;
        menu.SetData(room);
        SetDataInternal(room);
    }

    /// <summary>Only while it is seen.</summary>
    public void TryRefresh()
    {
        if (menu.IsVisible) menu.RefreshSoon();
    }

    public void TryRefreshZoneMenu(string zoneId)
    {
        if (Room?.model.id == zoneId) TryRefresh();
    }

    protected virtual void SetDataInternal(BaseRoomController room) { }
}
