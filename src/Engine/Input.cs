using System.Numerics;

namespace Pax.Engine;

public enum Key { Escape, Enter, Up, Down, Left, Right, Tab, Backspace, Space }

/// <summary>
/// What the hand does: the window writes it before each step, a test may as well. Points are pixels from the lower left
/// corner, y up.
/// </summary>
public sealed class Input
{
    private readonly HashSet<Key> _pressed = [];

    public Vector2 Position { get; private set; }
    public bool IsDown { get; private set; }
    public bool WentDown { get; private set; }
    public bool WentUp { get; private set; }

    /// <summary>Notches of the wheel in this frame; forward is positive.</summary>
    public float Wheel { get; private set; }

    /// <summary>What was typed in this frame.</summary>
    public string Typed { get; private set; } = "";

    public bool WasPressed(Key key) => _pressed.Contains(key);

    public void Move(Vector2 position) => Position = position;
    public void Press() => (IsDown, WentDown) = (true, true);
    public void Release() => (IsDown, WentUp) = (false, true);
    public void Turn(float notches) => Wheel += notches;
    public void Press(Key key) => _pressed.Add(key);
    public void Type(string text) => Typed += text;

    internal void EndFrame()
    {
        (WentDown, WentUp, Wheel, Typed) = (false, false, 0, "");
        _pressed.Clear();
    }
}
