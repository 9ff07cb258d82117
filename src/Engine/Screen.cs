using System.Numerics;

namespace Pax.Engine;

/// <summary>The window's picture. Without a window it keeps the size it was given.</summary>
public sealed class Screen
{
    private Rect? _safeArea;

    public int Width { get; set; } = 540;
    public int Height { get; set; } = 960;

    /// <summary>Dots per inch; 96 when nobody knows.</summary>
    public float Dpi { get; set; } = 96;
    public Vector2 Size => new(Width, Height);
    public bool IsWide => Width > Height;

    /// <summary>What no notch or rounded corner covers: in a window, all of it.</summary>
    public Rect SafeArea { get => _safeArea ?? new Rect(0, 0, Width, Height); set => _safeArea = value; }
}
