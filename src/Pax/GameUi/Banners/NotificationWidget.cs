using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A banner that slides down from the upper edge and stays a while. It can be tapped, or pushed up again.</summary>
public sealed class NotificationWidget : ButtonBase
{
    /// <summary>Under the counters, whose order is the next.</summary>
    private const int Order = 98;

    /// <summary>In a tall window, as much as the buttons at both edges leave free with their badges.</summary>
    private const float Width = 376;
    private const float SlideSeconds = 0.3f, SecondsShown = 5, DragThreshold = 10, Hold = 105.6f;

    /// <summary>How far its upper edge is from the window's, where that is tall.</summary>
    private const float Shown = -Theme.NotchRoom - 100, Hidden = 160;

    private Canvas _canvas = null!;
    private Picture _icon = null!, _arrow = null!;
    private Label _title = null!, _description = null!;
    private ProgressBar _time = null!;
    private NotificationModel? _model;
    private float _pushed;
    private bool _isPushed, _isLeaving;

    public bool IsShowing { get; private set; }

    /// <summary>It has been there for long enough to be read.</summary>
    public bool IsRead => _time.Value >= 0.5f;

    private float Height
    {
        get => Object.Area!.AnchoredPosition.Y;
        set => Object.Area!.AnchoredPosition = new Vector2(0, value);
    }

    public static NotificationWidget Make(PaxUISystem uiSystem, Action<NotificationModel> onTap)
    {
        var place = uiSystem.Header.Object.Parent!.AddChild("Notifications");
        place.Add<Area>();
        place.Add<BannerFrame>().Size(Width, 0);
        var canvas = place.Add<Canvas>(made =>
        {
            made.HasOwnOrder = true;
            made.Order = Order;
        });
        var ui = new Layout(place);
        var icon = ui.Icon("builder", 48);
        var time = ui.Progress("TimeLeft", "blue", height: 8);
        var title = ui.Label("Title", TextStyle.RowTitle);
        var description = ui.Label("Description", TextStyle.Second);
        var top = new Vector2(0.5f, 1);
        var arrow = ui.Icon("arrow-right", 18);
        arrow.Color = Theme.Neutral;
        var card = ui.Card(ui.Row(icon, ui.Column(ui.Row(title.Share(), arrow), description).Gap(1).Share())).Pad(12, 22, 12, 10).Fit()
            .Size(Width, 0).At(top, top, 0, Hidden);
        Layout.Put(card, time.At(Points.Foot, Points.Foot, 0, 8).Size(Width - 30, 6));
        card.Object.Get<Picture>()!.Shade = Skin.Shade;
        return card.Object.Add<NotificationWidget>(widget =>
        {
            widget._canvas = canvas;
            widget._icon = icon;
            widget._arrow = arrow;
            widget._time = time;
            widget._title = title;
            widget._description = description;
            widget.onClick = () =>
            {
                if (widget is { IsShowing: true, _isLeaving: false }) onTap(widget._model!);
            };
        });
    }

    public void Show(NotificationModel model)
    {
        // Words that can't be made leave the place to the next banner.
        (_title.Text, _description.Text, _icon.Image, _time.Value) = (model.Title(), model.Description(), model.IconName, 0);
        _model = model;
        IsShowing = true;
        _isPushed = false;
        _isLeaving = false;
        _time.Object.ActiveSelf = !model.Lasts;
        _arrow.Object.ActiveSelf = Interactable = model.Focus is not null;
        Rest(); // It comes by itself: whoever presses just then means what it covers.
        World.Tweens.Kill(this);
        var coming = World.Tweens.Sequence(this).Append(SlideTo(Shown));
        if (model.Lasts) return;
        coming.Append(World.Tweens.To(this, () => _time.Value, value => _time.Value = value, 1, SecondsShown).Ease(Ease.Linear))
            .Append(() => Hide());
    }

    /// <summary>False for one that goes already.</summary>
    public bool Hide()
    {
        if (_isLeaving) return false;
        _isPushed = false;
        _isLeaving = true;
        World.Tweens.Kill(this);
        World.Tweens.Sequence(this).Append(SlideTo(Hidden)).Append(() => IsShowing = false);
        return true;
    }

    /// <summary>It holds on to its place for a while, then follows the finger.</summary>
    public override void OnDrag(PointerEvent e)
    {
        if (!IsShowing || _isLeaving) return;
        if (!_isPushed)
        {
            _isPushed = true;
            _pushed = 0;
            StartDrag(e);
        }
        _pushed += e.Delta.Y / _canvas.PixelsPerUnit;
        Height = Shown + Math.Max(0, _pushed - Hold);
    }

    public override void OnEndDrag(PointerEvent e)
    {
        base.OnEndDrag(e);
        if (_isPushed && _pushed > DragThreshold) Hide();
        else if (_isPushed) Height = Shown;
        _isPushed = false;
    }

    private Tween SlideTo(float height) => World.Tweens.To(this, () => Height, value => Height = value, height, SlideSeconds);
}

/// <summary>Where banners come: under the counters, or beside them where the window is wide, clear of the rooms.</summary>
public sealed class BannerFrame : FollowsWindow
{
    private const float Higher = 88;

    protected override void Arrange()
    {
        var edge = IsWide ? Vector2.One : new Vector2(0.5f, 1);
        this.At(edge, edge, IsWide ? -Theme.DockEdge : 0, IsWide ? Higher : 0);
    }
}
