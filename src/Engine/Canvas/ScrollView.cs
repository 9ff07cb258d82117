using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// Shows a part of its content, which moves by drag and wheel and glides on. It stays put when all of the content fits, and while
/// it is switched off. The content lies directly below the viewport.
/// </summary>
public sealed class ScrollView : Component, IPossibleDrag, IBeginDrag, IDrag, IEndDrag, IWheel, IFrame
{
    private const float WheelStep = 80, Tolerance = 0.01f, Overhang = 12;

    /// <summary>What is left of the speed after a second of gliding.</summary>
    private const float Slide = 0.13f;

    private Area? _content;
    private Vector2 _speed, _draggedBy;
    private bool _isDragged;

    public Area? Content
    {
        get => _content;
        set
        {
            if (_content is not null) _content.Scroll = null;
            _content = value;
            if (value is not null) value.Scroll = this;
        }
    }

    /// <summary>It cuts the content off only where more of it lies beyond: what hangs over another edge, as a badge, is whole.</summary>
    public Area? Viewport { get; set; }

    public bool IsHorizontal { get; set; }
    public bool IsVertical { get; set; } = true;
    public event Action? Scrolled;

    /// <summary>A finger has let go of it, and says how far it moved.</summary>
    public event Action<Vector2>? Released;

    /// <summary>What the wheel does where it would stop between two pages. With the notches, up is above 0.</summary>
    public Action<float>? TurnPages { get; set; }

    /// <summary>0 to 1; y is 1 at the top.</summary>
    public Vector2 Position
    {
        get
        {
            if (Hidden is not { } hidden) return new Vector2(0, 1);
            return new Vector2(hidden.X > 0 ? -Corner.X / hidden.X : 0, hidden.Y > 0 ? -Corner.Y / hidden.Y : 1);
        }
        set
        {
            if (Hidden is { } hidden) MoveBy(-Vector2.Clamp(value, Vector2.Zero, Vector2.One) * hidden - Corner);
        }
    }

    /// <summary>How much of the content lies below what is seen of it, in units.</summary>
    public float HiddenBelow => Hidden is null ? 0 : Math.Max(0, -Corner.Y);

    /// <summary>How much larger the content is than what is seen of it.</summary>
    private Vector2? Hidden => _content is null || Viewport is null
        ? null : Vector2.Max(Vector2.Zero, _content.Rect.Size - Viewport.Rect.Size);

    /// <summary>The content's lower left corner, from the viewport's.</summary>
    private Vector2 Corner => _content!.Object.LocalPosition.AsVector2() + _content.Box.Min - Viewport!.Box.Min;

    public void Stop() => _speed = _draggedBy = Vector2.Zero;

    /// <summary>In units, up to the edges.</summary>
    public void MoveBy(Vector2 by)
    {
        if (_content is null || Viewport is null || by == Vector2.Zero) return;
        _ = _content.Rect;
        var before = Corner;
        _content.Shift(new Vector2(IsHorizontal ? by.X : 0, IsVertical ? by.Y : 0));
        KeepWithinLimits();
        if (Corner != before) Scrolled?.Invoke();
    }

    public void OnPossibleDrag(PointerEvent e) => Stop();

    /// <summary>Its buttons hand their drags on to it, also while it is switched off.</summary>
    public void OnBeginDrag(PointerEvent e)
    {
        if (!IsLive) return;
        _isDragged = true;
        TakeInHand();
    }

    public void OnDrag(PointerEvent e)
    {
        if (!IsLive || !_isDragged || Viewport is null) return;
        var by = Viewport.FromScreen(e.Position) - Viewport.FromScreen(e.Position - e.Delta);
        _draggedBy += by;
        MoveBy(by);
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (!_isDragged) return;
        _isDragged = false;
        if (Viewport is not null) Released?.Invoke(Viewport.FromScreen(e.Position) - Viewport.FromScreen(e.PressPosition));
    }

    public void OnWheel(PointerEvent e)
    {
        if (TurnPages is { } turn)
        {
            turn(e.Wheel);
            return;
        }
        TakeInHand();
        MoveBy(IsVertical ? new Vector2(0, -e.Wheel * WheelStep) : new Vector2(e.Wheel * WheelStep, 0));
    }

    /// <summary>What glides out of sight would glide on when it comes back.</summary>
    protected override void OnDisabled() => Stop();

    /// <summary>Whatever brought something into sight gives way to the player.</summary>
    private void TakeInHand()
    {
        World.Tweens.Kill(this);
        Stop();
    }

    public void OnFrame(float seconds)
    {
        if (_isDragged || _draggedBy != Vector2.Zero)
        {
            if (seconds > 0) _speed = Vector2.Lerp(_speed, _draggedBy / seconds, Math.Min(1, seconds * 15));
            _draggedBy = Vector2.Zero;
        }
        else if (_speed != Vector2.Zero)
        {
            MoveBy(_speed * seconds);
            _speed *= MathF.Pow(Slide, seconds);
            if (_speed.Length() < 5) Stop();
        }
    }

    /// <summary>No edge of the content comes further in than the viewport's own; what fits lies at the upper left.</summary>
    internal void KeepWithinLimits()
    {
        if (Viewport is null || _content is null) return;
        var room = Viewport.Box.Size - _content.Box.Size;
        var isTooWide = room.X < -Tolerance;
        var isTooHigh = room.Y < -Tolerance;
        Viewport.Clips = isTooWide || isTooHigh;
        Viewport.ClipRoom = new Vector2(isTooWide ? 0 : Overhang, isTooHigh ? 0 : Overhang);
        var corner = Corner;
        var x = room.X >= 0 ? 0 : Math.Clamp(corner.X, room.X, 0);
        var y = room.Y >= 0 ? room.Y : Math.Clamp(corner.Y, room.Y, 0);
        var by = new Vector2(IsHorizontal ? x - corner.X : 0, IsVertical ? y - corner.Y : 0);
        if (by.LengthSquared() > 1e-6f) _content.Shift(by);
    }
}
