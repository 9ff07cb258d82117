using System.Numerics;

namespace Pax.Engine;

/// <summary>One object is reused for all events of a press. Points and movements are in pixels, y up.</summary>
public sealed class PointerEvent
{
    public Vector2 Position { get; internal set; }
    public Vector2 PressPosition { get; internal set; }
    public Vector2 Delta { get; internal set; }
    public float Wheel { get; internal set; }
    public int ClickCount { get; internal set; }
    public bool IsDragging { get; internal set; }

    /// <summary>The topmost thing under the pointer.</summary>
    public SceneObject? Over { get; internal set; }
    public SceneObject? Pressed { get; internal set; }
    public SceneObject? Dragged { get; internal set; }
    public bool IsUsed { get; set; }
}

public interface IPointerEnter { void OnPointerEnter(PointerEvent e); }
public interface IPointerExit { void OnPointerExit(PointerEvent e); }
public interface IPointerDown { void OnPointerDown(PointerEvent e); }
public interface IPointerUp { void OnPointerUp(PointerEvent e); }
public interface IPointerClick { void OnPointerClick(PointerEvent e); }
public interface IPossibleDrag { void OnPossibleDrag(PointerEvent e); }
public interface IBeginDrag { void OnBeginDrag(PointerEvent e); }
public interface IDrag { void OnDrag(PointerEvent e); }
public interface IEndDrag { void OnEndDrag(PointerEvent e); }
public interface IDrop { void OnDrop(PointerEvent e); }
public interface IWheel { void OnWheel(PointerEvent e); }

/// <summary>Where something else was clicked just before, it may wait longer than <see cref="Pointer.CalmSeconds"/>.</summary>
public interface ICalm
{
    double CalmSeconds { get; }

    /// <summary>It can't be clicked just now, whatever was before.</summary>
    bool IsResting { get; }

    /// <summary>A click came too soon.</summary>
    void ShakeHead();
}

/// <summary>
/// Decides what may be clicked. It is asked before a press is sent, before something may be dragged, and before a release, a
/// click or a drop; movement over things, running drags and the wheel are free.
/// </summary>
public interface IClickFilter
{
    /// <summary>Only one thing may be clicked now: whoever clicks on reaches no other by mistake.</summary>
    bool LeadsToOne => false;

    /// <param name="handled">Whether the click counts as the one that was awaited.</param>
    bool IsClickable(SceneObject? target, bool pressed, bool released, out bool handled);

    void OnTapHandled();

    /// <summary>A tap was held back, or met nothing.</summary>
    void OnTapUnhandled(SceneObject? refused);
}

public enum SwipeStage { Start, Move, End }

/// <summary>What fingers do to the world. On a desktop a drag is a swipe, and a notch of the wheel a pinch.</summary>
public readonly record struct Swipe(SwipeStage Stage, Vector2 Start, Vector2 Position, int Fingers);
