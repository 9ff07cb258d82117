using System.Numerics;

namespace Pax.Engine;

/// <summary>A rectangle: lower left corner and size, y up.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public Vector2 Size => new(Width, Height);
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public float Right => X + Width;
    public float Top => Y + Height;
    public bool Contains(Vector2 point) => point.X >= X && point.X <= Right && point.Y >= Y && point.Y <= Top;
}

/// <summary>
/// The place of an object on a canvas. Its anchors are points of the parent's rectangle from 0 to 1 (y up); between equal
/// anchors the size is its own, between different ones it stretches with the parent. The layout turns all of this into the
/// object's local position and <see cref="Rect"/>.
/// </summary>
public sealed class Area : Component
{
    private static readonly Vector2 s_middle = new(0.5f, 0.5f);
    private Vector2 _anchorMin = s_middle, _anchorMax = s_middle, _pivot = s_middle, _anchoredPosition, _sizeDelta = new(100, 100);

    public Vector2 AnchorMin { get => _anchorMin; set => Set(ref _anchorMin, value); }
    public Vector2 AnchorMax { get => _anchorMax; set => Set(ref _anchorMax, value); }
    public Vector2 Pivot { get => _pivot; set => Set(ref _pivot, value); }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition { get => _anchoredPosition; set => Set(ref _anchoredPosition, value); }

    /// <summary>The size, less the distance between the anchors.</summary>
    public Vector2 SizeDelta { get => _sizeDelta; set => Set(ref _sizeDelta, value); }

    /// <summary>As it came out of the last layout, around the pivot.</summary>
    public Rect Rect { get; internal set; }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        if (Object is not null) World.LayoutVersion++;
    }
}
