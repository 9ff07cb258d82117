using System.Diagnostics;
using System.Numerics;
using Pax.Engine;
using Raylib_cs;

namespace Pax.Desktop;

/// <summary>The window: reads the hand, steps the world and draws what is there.</summary>
public sealed class GameWindow : IDisposable
{
    private static readonly (KeyboardKey, Key)[] s_keys =
    [
        (KeyboardKey.Escape, Key.Escape), (KeyboardKey.Enter, Key.Enter), (KeyboardKey.KpEnter, Key.Enter), (KeyboardKey.Up, Key.Up),
        (KeyboardKey.Down, Key.Down), (KeyboardKey.Left, Key.Left), (KeyboardKey.Right, Key.Right), (KeyboardKey.Tab, Key.Tab),
        (KeyboardKey.Backspace, Key.Backspace), (KeyboardKey.Space, Key.Space),
    ];

    private readonly World _world;
    private readonly PlayOptions _options;
    private readonly VirtualScreen? _virtualScreen;
    private readonly WorldRenderer _worldRenderer;
    private readonly CanvasRenderer _canvasRenderer;

    public GameWindow(World world, PlayOptions options)
    {
        (_world, _options) = (world, options);
        if (options.Software) VirtualScreen.SetEnvironment("LIBGL_ALWAYS_SOFTWARE", "1");
        if (options.Picture is not null) _virtualScreen = VirtualScreen.StartIfNeeded(options.Width, options.Height);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.Msaa4xHint | ConfigFlags.VSyncHint);
        Raylib.InitWindow(options.Width, options.Height, "Pax");
        if (!Raylib.IsWindowReady()) throw new InvalidOperationException("No window could be opened.");
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetTargetFPS(60);
        _worldRenderer = new WorldRenderer();
        _canvasRenderer = new CanvasRenderer();
        ReadSize();
    }

    /// <summary>Until the player closes the window, or the picture is taken.</summary>
    public void Run()
    {
        if (_options.Picture is not null) TakePicture(_options.Picture);
        else Play();
    }

    public void Dispose()
    {
        _canvasRenderer.Dispose();
        _worldRenderer.Dispose();
        Raylib.CloseWindow();
        _virtualScreen?.Dispose();
    }

    private void Play()
    {
        var last = Stopwatch.GetTimestamp();
        while (!Raylib.WindowShouldClose())
        {
            var seconds = Stopwatch.GetElapsedTime(last).TotalSeconds;
            last = Stopwatch.GetTimestamp();
            ReadSize();
            ReadHand();
            _world.Step((float)seconds);
            Draw();
        }
    }

    /// <summary>Drawn once a second: enough to see that drawing goes well, and minutes pass quickly.</summary>
    private void TakePicture(string file)
    {
        for (var left = _options.Seconds; left > 0; left--)
        {
            _world.Play(Math.Min(left, 1));
            Draw();
        }
        Draw();
        var picture = Raylib.LoadImageFromScreen();
        Raylib.ExportImage(picture, file);
        Raylib.UnloadImage(picture);
    }

    private void Draw()
    {
        Raylib.BeginDrawing();
        _worldRenderer.Draw(_world);
        _canvasRenderer.Draw(_world.Painter.Paint(), _world.Screen.Size);
        Raylib.EndDrawing();
    }

    private void ReadSize()
    {
        _world.Screen.Width = Raylib.GetRenderWidth();
        _world.Screen.Height = Raylib.GetRenderHeight();
        _world.Screen.Dpi = 96 * Raylib.GetWindowScaleDPI().X;
    }

    private void ReadHand()
    {
        var input = _world.Input;
        var mouse = Raylib.GetMousePosition();
        var scale = (float)_world.Screen.Height / Raylib.GetScreenHeight();
        input.Move(new Vector2(mouse.X * scale, _world.Screen.Height - mouse.Y * scale));
        if (Raylib.IsMouseButtonPressed(MouseButton.Left)) input.Press();
        if (Raylib.IsMouseButtonReleased(MouseButton.Left)) input.Release();
        input.Turn(Raylib.GetMouseWheelMove());
        foreach (var (raylibKey, key) in s_keys)
            if (Raylib.IsKeyPressed(raylibKey) || Raylib.IsKeyPressedRepeat(raylibKey)) input.Press(key);
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed()) input.Type(char.ConvertFromUtf32(letter));
    }
}
