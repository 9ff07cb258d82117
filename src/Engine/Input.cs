using System.Numerics;

namespace Pax.Engine;

public enum Key { Escape, Enter, Up, Down, Left, Right, Tab, Backspace, Delete, Home, End, Space, One }

/// <summary>
/// What the hand does: the window writes it before each step, a test may as well. Points are pixels from the lower left
/// corner, y up.
/// </summary>
public sealed class Input(Clock clock)
{
    private const double SecondsBeforeSteps = 0.5, StepsPerSecond = 10;
    private readonly HashSet<Key> _pressed = [];
    private readonly Dictionary<Key, double> _heldSince = [];

    public Vector2 Position { get; private set; }
    public bool IsDown { get; private set; }
    public bool WentDown { get; private set; }
    public bool WentUp { get; private set; }

    /// <summary>Notches of the wheel in this frame; forward is positive.</summary>
    public float Wheel { get; private set; }

    /// <summary>What was typed in this frame.</summary>
    public string Typed { get; private set; } = "";

    public bool WasPressed(Key key) => _pressed.Contains(key);

    /// <summary>Moves a selection by one: as the key goes down, and again and again while it is held.</summary>
    public bool IsStep(Key key)
    {
        if (WasPressed(key) || !_heldSince.TryGetValue(key, out var since)) return WasPressed(key);
        var held = clock.Time - since;
        return StepsBy(held) > StepsBy(held - clock.FrameSeconds);
    }

    private static double StepsBy(double seconds) => Math.Max(-1, Math.Floor((seconds - SecondsBeforeSteps) * StepsPerSecond));

    public void Move(Vector2 position) => Position = position;

    public void Press()
    {
        IsDown = true;
        WentDown = true;
    }

    public void Release()
    {
        IsDown = false;
        WentUp = true;
    }

    public void Turn(float notches) => Wheel += notches;

    public void Press(Key key)
    {
        _pressed.Add(key);
        _heldSince[key] = clock.Time;
    }

    public void Release(Key key) => _heldSince.Remove(key);
    public void Type(string text) => Typed += text;

    internal void EndFrame()
    {
        WentDown = false;
        WentUp = false;
        Wheel = 0;
        Typed = "";
        _pressed.Clear();
    }
}
