using System.Numerics;

namespace Pax.Engine;

/// <summary>A rectangle: lower left corner and size, y up.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public Vector2 Min => new(X, Y);
    public Vector2 Size => new(Width, Height);
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public float Right => X + Width;
    public float Top => Y + Height;
    public bool Contains(Vector2 point) => point.X >= X && point.X <= Right && point.Y >= Y && point.Y <= Top;

    /// <summary>What both cover; without width or height when they don't meet.</summary>
    public Rect Within(Rect other)
    {
        var (x, y) = (Math.Max(X, other.X), Math.Max(Y, other.Y));
        return new Rect(x, y, Math.Max(0, Math.Min(Right, other.Right) - x), Math.Max(0, Math.Min(Top, other.Top) - y));
    }

    /// <summary>The upright rectangle around this one after a turn, a stretch or a move.</summary>
    public Rect Through(in Matrix3x2 change)
    {
        var a = Vector2.Transform(Min, change);
        var b = Vector2.Transform(new Vector2(Right, Y), change);
        var c = Vector2.Transform(new Vector2(X, Top), change);
        var d = Vector2.Transform(new Vector2(Right, Top), change);
        var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var size = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)) - min;
        return new Rect(min.X, min.Y, size.X, size.Y);
    }
}

/// <summary>
/// The place of an object on a canvas. Its anchors are points of the parent's rectangle from 0 to 1 (y up); between equal
/// anchors the size is its own, between different ones it stretches with the parent. The layout turns all of this into the
/// object's local position and <see cref="Rect"/>.
/// </summary>
public sealed partial class Area : Component
{
    private static readonly Vector2 s_middle = new(0.5f, 0.5f);
    private Vector2 _anchorMin = s_middle, _anchorMax = s_middle, _pivot = s_middle, _anchoredPosition, _sizeDelta = new(100, 100);
    private bool _clips;
    private Rect _rect;

    public Vector2 AnchorMin { get => _anchorMin; set => Set(ref _anchorMin, value); }
    public Vector2 AnchorMax { get => _anchorMax; set => Set(ref _anchorMax, value); }
    public Vector2 Pivot { get => _pivot; set => Set(ref _pivot, value); }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition { get => _anchoredPosition; set => Set(ref _anchoredPosition, value); }

    /// <summary>The size, less the distance between the anchors.</summary>
    public Vector2 SizeDelta { get => _sizeDelta; set => Set(ref _sizeDelta, value); }

    /// <summary>What lies below it is seen and touched only within its rectangle.</summary>
    public bool Clips
    {
        get => _clips;
        set { _clips = value; LookChanged(); }
    }

    /// <summary>As the layout makes it, around the pivot.</summary>
    public Rect Rect
    {
        get
        {
            Root?.LayOut();
            return _rect;
        }
    }

    /// <summary>The canvas on the same object.</summary>
    internal Canvas? Canvas { get; set; }

    /// <summary>The canvas that it stands on in the end.</summary>
    internal Canvas? Root
    {
        get
        {
            Canvas? root = null;
            for (var at = Object; at is not null; at = at.Parent) root = at.Area?.Canvas ?? root;
            return root;
        }
    }

    protected override void OnCreated()
    {
        if (Object.Area is not null) World.Log.Error($"{Object.Path} has two areas");
        Object.Area = this;
        LayoutChanged();
    }

    /// <summary>Its canvas has to be painted again.</summary>
    internal void LookChanged()
    {
        for (var at = Object; at is not null; at = at.Parent)
            if (at.Area?.Canvas is { } canvas)
            {
                canvas.LookChanged();
                if (canvas.IsPaintedAlone) return;
            }
    }

    /// <summary>Its canvas has to be laid out again, and painted.</summary>
    internal void LayoutChanged()
    {
        for (var at = Object; at is not null; at = at.Parent) at.Area?.Canvas?.LayoutChanged();
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        if (Object is not null) LayoutChanged();
    }
}
