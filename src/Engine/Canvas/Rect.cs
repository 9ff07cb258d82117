using System.Numerics;

namespace Pax.Engine;

/// <summary>A rectangle, given by its lower left corner and its size. y points up.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public Rect(Vector2 corner, Vector2 size) : this(corner.X, corner.Y, size.X, size.Y) { }

    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(X + Width, Y + Height);
    public Vector2 Size => new(Width, Height);
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public float Right => X + Width;
    public float Top => Y + Height;
    public bool Contains(Vector2 point) => point.X >= X && point.X <= Right && point.Y >= Y && point.Y <= Top;

    public static Rect Around(params ReadOnlySpan<Vector2> points)
    {
        var min = points[0];
        var max = points[0];
        foreach (var point in points)
        {
            min = Vector2.Min(min, point);
            max = Vector2.Max(max, point);
        }
        return new Rect(min, max - min);
    }

    /// <summary>Whether both rectangles share some area. Common edges don't count.</summary>
    public bool Overlaps(Rect other) => Within(other) is { Width: > 0, Height: > 0 };

    /// <summary>Returns the part that both rectangles share. If they don't overlap, its width or height is 0.</summary>
    public Rect Within(Rect other)
    {
        var corner = Vector2.Max(Min, other.Min);
        return new Rect(corner, Vector2.Max(Vector2.Zero, Vector2.Min(Max, other.Max) - corner));
    }

    public Rect Grown(float border) => new(X - border, Y - border, Width + 2 * border, Height + 2 * border);

    /// <summary>Returns the part of this rectangle that lies outside the hole, as up to four rectangles.</summary>
    public IEnumerable<Rect> Without(Rect hole)
    {
        var cut = Within(hole);
        if (cut.Width <= 0 || cut.Height <= 0) return [this];
        Rect[] pieces =
        [
            new(X, Y, Width, cut.Y - Y), new(X, cut.Top, Width, Top - cut.Top),
            new(X, cut.Y, cut.X - X, cut.Height), new(cut.Right, cut.Y, Right - cut.Right, cut.Height),
        ];
        return pieces.Where(piece => piece.Width > 0 && piece.Height > 0);
    }

    /// <summary>Transforms the corners and returns the smallest upright rectangle around them.</summary>
    public Rect Through(in Matrix3x2 transform) => Around(
        Vector2.Transform(Min, transform), Vector2.Transform(new Vector2(Right, Y), transform),
        Vector2.Transform(new Vector2(X, Top), transform), Vector2.Transform(Max, transform));
}
