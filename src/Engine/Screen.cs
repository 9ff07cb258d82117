using System.Numerics;

namespace Pax.Engine;

/// <summary>The window's picture. Without a window it keeps the size it was given.</summary>
public sealed class Screen
{
    public int Width { get; set; } = 540;
    public int Height { get; set; } = 960;

    /// <summary>Dots per inch; 96 when nobody knows.</summary>
    public float Dpi { get; set; } = 96;
    public Vector2 Size => new(Width, Height);
}
