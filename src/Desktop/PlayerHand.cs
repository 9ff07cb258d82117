using System.Numerics;
using Pax.Engine;
using Raylib_cs;

namespace Pax.Desktop;

/// <summary>Reads mouse and keyboard once a frame, and passes their changes to the world's input.</summary>
internal sealed class PlayerHand(World world, WindowPlace place, WindowsMessages? windowsMessages) : IDisposable
{
    private static readonly Dictionary<KeyboardKey, Key> s_keys = new()
    {
        [KeyboardKey.Escape] = Key.Escape, [KeyboardKey.Enter] = Key.Enter, [KeyboardKey.KpEnter] = Key.Enter, [KeyboardKey.Up] = Key.Up,
        [KeyboardKey.Down] = Key.Down, [KeyboardKey.Left] = Key.Left, [KeyboardKey.Right] = Key.Right, [KeyboardKey.Tab] = Key.Tab,
        [KeyboardKey.Backspace] = Key.Backspace, [KeyboardKey.Delete] = Key.Delete, [KeyboardKey.Home] = Key.Home,
        [KeyboardKey.End] = Key.End, [KeyboardKey.Space] = Key.Space, [KeyboardKey.One] = Key.One,
    };

    private readonly QuickTaps? _quickTaps = QuickTaps.Open();

    /// <summary>Notches of the mouse wheel that weren't passed to the world yet.</summary>
    private float _wheel;
    private bool _isPointing;

    public void Dispose() => _quickTaps?.Dispose();

    public void Read(float seconds)
    {
        var input = world.Input;
        // If the button was released since the last frame, the release counts at the old place. Otherwise a quick click would become a drag.
        var wasButtonReleased = input.IsDown && !Raylib.IsMouseButtonDown(MouseButton.Left);
        if (!wasButtonReleased)
        {
            var mouse = Raylib.GetMousePosition();
            var scale = (float)world.Screen.Height / Raylib.GetScreenHeight();
            input.Move(new Vector2(mouse.X * scale, world.Screen.Height - mouse.Y * scale));
        }
        var windowReportsPress = windowsMessages?.TakePress() ?? Raylib.IsMouseButtonPressed(MouseButton.Left);
        var isMissedPressForGame = Raylib.IsWindowFocused() && Raylib.IsCursorOnScreen();
        var isPressed = _quickTaps?.TakePress(windowReportsPress, isMissedPressForGame) ?? windowReportsPress;
        if (isPressed) input.Press();
        // The state is read, not the event: a minimised window gets no event when the button is released.
        if (input.IsDown && !Raylib.IsMouseButtonDown(MouseButton.Left)) input.Release();
        input.Turn(ReadWheel(seconds));
        for (var pressed = Raylib.GetKeyPressed(); pressed != 0; pressed = Raylib.GetKeyPressed())
        {
            if (s_keys.TryGetValue((KeyboardKey)pressed, out var key)) input.Press(key);
            if ((KeyboardKey)pressed == KeyboardKey.F11) place.ToggleFullScreen();
        }
        foreach (var (held, key) in s_keys)
            if (!Raylib.IsKeyDown(held)) input.Release(key);
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed()) input.Type(char.ConvertFromUtf32(letter));
    }

    /// <summary>Ignores mouse clicks since the last call. They were meant for other windows, while this one was minimised.</summary>
    public void DiscardPresses() => _quickTaps?.TakePress(windowReportsPress: false, isMissedPressForGame: false);

    /// <summary>Shows a hand as mouse pointer over everything that can be clicked.</summary>
    public void ShowPointer()
    {
        var isPointing = world.Pointer.UpdateTarget() is not null;
        if (isPointing == _isPointing) return;
        _isPointing = isPointing;
        Raylib.SetMouseCursor(isPointing ? MouseCursor.PointingHand : MouseCursor.Default);
    }

    /// <summary>Returns the wheel's turn for this frame. A notch is spread over several frames, so that city and lists don't jump.</summary>
    private float ReadWheel(float seconds)
    {
        const float Speed = 14, Rest = 0.01f;
        _wheel += Raylib.GetMouseWheelMove();
        var turned = MathF.Abs(_wheel) < Rest ? _wheel : _wheel * Math.Min(1, seconds * Speed);
        _wheel -= turned;
        return turned;
    }
}
