using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>A bubble beside a button that explains something in a few words. The next click anywhere closes it, and so does scrolling.</summary>
public sealed class MiradorInfoWidget : BaseWidget
{
    private const float TransitionSeconds = 0.25f;

    /// <summary>Units between the bubble and the button.</summary>
    private const float Distance = 6;

    /// <summary>Least distance in units from the left and right edge of the window.</summary>
    private const float Edge = 10;

    private Group _group = null!;

    /// <summary>The button that the bubble belongs to; null while the bubble is closed.</summary>
    private SceneObject? _target;

    /// <summary>The list that contains the button, if there is one.</summary>
    private ScrollView? _list;

    /// <summary>Whether <see cref="Toggle"/> was called since the last frame. That click must not close the bubble.</summary>
    private bool _hasToggledInThisFrame;

    public Label Description { get; set; } = null!;
    public bool IsOpen => _target is not null;

    /// <summary>Shows the text beside the target. If the bubble is already open beside this target, closes it.</summary>
    public void Toggle(string description, SceneObject target)
    {
        _hasToggledInThisFrame = true;
        if (target == _target) Hide();
        else Show(description, target);
    }

    public void Hide()
    {
        if (_target is null) return;
        ForgetTarget();
        FadeTo(0);
    }

    protected override void InitializeInternal() => HideInstantly();
    protected override void DisposeInternal() => HideInstantly();

    protected override void TickInternal(float deltaTime)
    {
        if (World.Input.WentUp && !_hasToggledInThisFrame) Hide();
        _hasToggledInThisFrame = false;
    }

    protected override void OnCreated() => _group = Object.Need<Group>();

    private void Show(string description, SceneObject target)
    {
        HideInstantly();
        _target = target;
        StopListAndHideWhenItScrolls();
        Description.Text = description;
        Object.ActiveSelf = true;
        PlaceAboveOrBelow(target.Area!);
        FadeTo(1);
    }

    private void HideInstantly()
    {
        ForgetTarget();
        World.Tweens.Kill(this);
        _group.Alpha = 0;
        Object.LocalScale = Vector3.Zero;
        Object.ActiveSelf = false;
    }

    private void ForgetTarget()
    {
        if (_list is not null) _list.Scrolled -= Hide;
        _target = null;
        _list = null;
    }

    private void StopListAndHideWhenItScrolls()
    {
        _list = _target?.GetAbove<ScrollView>();
        if (_list is null) return;
        _list.Stop();
        _list.Scrolled += Hide;
    }

    /// <summary>Places the bubble above the target, or below it if there is no room, and within the window.</summary>
    private void PlaceAboveOrBelow(Area target)
    {
        var area = Object.Area!;
        var room = Object.Parent!.Area!;
        Object.LocalScale = Vector3.One;
        var size = area.Rect.Size;
        var window = room.Rect;
        var low = ToRoom(target.Rect.Min);
        var high = ToRoom(target.Rect.Max);
        var isAbove = high.Y + Distance + size.Y < window.Top - Theme.NotchRoom;
        var x = Math.Clamp((low.X + high.X) / 2, window.X + Edge + size.X / 2, window.Right - Edge - size.X / 2);
        area.Pivot = new Vector2(0.5f, isAbove ? 0 : 1);
        area.AnchoredPosition = new Vector2(x, isAbove ? high.Y + Distance : low.Y - Distance) - window.Center;

        Vector2 ToRoom(Vector2 corner) => room.FromScreen(target.ToScreen(corner));
    }

    /// <summary>Changes opacity and size of the bubble to this value, from 0 to 1.</summary>
    private void FadeTo(float share)
    {
        World.Tweens.Kill(this);
        World.Tweens.To(this, () => _group.Alpha, Apply, share, TransitionSeconds).OnComplete(() => Object.ActiveSelf = share > 0);

        void Apply(float current)
        {
            _group.Alpha = current;
            Object.LocalScale = new Vector3(current);
        }
    }
}
