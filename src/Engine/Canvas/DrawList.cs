using System.Numerics;
using System.Runtime.InteropServices;

namespace Pax.Engine;

/// <summary>Pixels for the window to upload: red, green, blue, opacity, a byte each, not premultiplied.</summary>
public sealed class Bitmap(int width, int height)
{
    public int Width { get; } = width;
    public int Height { get; } = height;
    public byte[] Pixels { get; } = new byte[width * height * 4];

    /// <summary>Grows when the pixels change.</summary>
    public int Version { get; set; }
}

[StructLayout(LayoutKind.Sequential)]
public record struct CanvasVertex(Vector2 Position, Vector2 Uv, uint Rgba);

/// <summary>A run of triangles with one texture, cut to a rectangle of the window.</summary>
public readonly record struct CanvasBatch(Bitmap? Texture, int First, int Count, bool IsGrey, Rect? Clip);

/// <summary>All that the interface shows in a frame, from back to front, in pixels from the lower left corner.</summary>
public sealed class DrawList
{
    public List<CanvasVertex> Vertices { get; } = [];
    public List<CanvasBatch> Batches { get; } = [];
}
