using Pax.Engine;
using Torvane.Cameras;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>The folder of a room that stands. Closing it zooms back to where the player was.</summary>
public class BaseRoomMenu : PaxMenu
{
    private const float ZoomSeconds = 0.5f;

    private float _originalZoomFactor;
    private ZoneImprovementsListWidget _furniture = null!;

    [Inject] private readonly IPaxCameraService _cameraService = null!;
    [Inject] protected readonly UIZonesAdapter _zones = null!;

    protected BaseRoomController Room { get; private set; } = null!;

    public virtual void SetData(BaseRoomController room)
    {
        Room = room;
        (Popup!.Icon.Image, Popup.Title.Text) = (_zones.GetHeaderIcon(room), _zones.GetNameWithNumber(room.model.id));
        _furniture.SetData(room);
        Refresh();
    }

    public virtual void Refresh() => _furniture.Refresh();
    public override void OnCurrencyRefresh() => Refresh();

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.BelowRoom, "", "map", [.. ComposeParts(ui)]);

    /// <summary>From top to bottom. Rooms with more to show put theirs between them.</summary>
    protected virtual IEnumerable<Component> ComposeParts(Layout ui) => [_furniture = ui.Improvements()];

    protected override void PreShow()
    {
        base.PreShow();
        _originalZoomFactor = _cameraService.ZoomFactor;
    }

    protected override void PreHide()
    {
        base.PreHide();
        _furniture.Leave();
        _cameraService.ZoomTo(_originalZoomFactor, ZoomSeconds, Ease.SineInOut);
    }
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
        if (menu.IsVisible) menu.Refresh();
    }

    public void TryRefreshZoneMenu(string zoneId)
    {
        if (Room?.model.id == zoneId) TryRefresh();
    }

    protected virtual void SetDataInternal(BaseRoomController room) { }
}
