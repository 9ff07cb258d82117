using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>
/// Says in a few words what something means, beside the button that was asked. The next press anywhere closes it, and so does
/// its list when it scrolls.
/// </summary>
public sealed class MiradorInfoWidget : BaseWidget
{
    private const float TransitionSeconds = 0.25f, Distance = 6, Edge = 10;

    private Group _group = null!;
    private SceneObject? _target;
    private ScrollView? _list;
    private bool _isToggled;

    public Label Description { get; set; } = null!;
    public bool IsOpen => _target is not null;

    /// <summary>Opens there, or closes if it is open there already.</summary>
    public void Toggle(string description, SceneObject target)
    {
        _isToggled = true;
        if (target == _target) Hide();
        else Show(description, target);
    }

    public void Hide()
    {
        if (_target is null) return;
        Bind(null);
        Move(0);
    }

    protected override void InitializeInternal() => HideInstantly();
    protected override void DisposeInternal() => HideInstantly();

    /// <summary>The press that opened it doesn't close it.</summary>
    protected override void TickInternal(float deltaTime)
    {
        if (World.Input.WentUp && !_isToggled) Hide();
        _isToggled = false;
    }

    protected override void OnCreated() => _group = Object.Need<Group>();

    private void Show(string description, SceneObject target)
    {
        HideInstantly();
        Bind(target);
        Description.Text = description;
        Object.ActiveSelf = true;
        StandBeside(target.Area!);
        Move(1);
    }

    private void HideInstantly()
    {
        Bind(null);
        World.Tweens.Kill(this);
        _group.Alpha = 0;
        Object.LocalScale = Vector3.Zero;
        Object.ActiveSelf = false;
    }

    private void Bind(SceneObject? target)
    {
        if (_list is not null) _list.Scrolled -= Hide;
        _target = target;
        _list = target?.GetAbove<ScrollView>();
        _list?.Stop();
        if (_list is not null) _list.Scrolled += Hide;
    }

    /// <summary>Above it, or below where there is no room; never beyond the window's edge.</summary>
    private void StandBeside(Area target)
    {
        var area = Object.Area!;
        var room = Object.Parent!.Area!;
        Object.LocalScale = Vector3.One;
        var size = area.Rect.Size;
        var window = room.Rect;
        var low = From(target.Rect.Min);
        var high = From(target.Rect.Max);
        var isAbove = high.Y + Distance + size.Y < window.Top - Theme.NotchRoom;
        var x = Math.Clamp((low.X + high.X) / 2, window.X + Edge + size.X / 2, window.Right - Edge - size.X / 2);
        area.Pivot = new Vector2(0.5f, isAbove ? 0 : 1);
        area.AnchoredPosition = new Vector2(x, isAbove ? high.Y + Distance : low.Y - Distance) - window.Center;

        Vector2 From(Vector2 corner) => room.FromScreen(target.ToScreen(corner));
    }

    private void Move(float to)
    {
        World.Tweens.Kill(this);
        World.Tweens.To(this, () => _group.Alpha, share =>
        {
            (_group.Alpha, Object.LocalScale) = (share, new Vector3(share));
        }, to, TransitionSeconds).OnComplete(() => Object.ActiveSelf = to > 0);
    }
}
