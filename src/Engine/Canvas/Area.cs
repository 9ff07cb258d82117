using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// The place of an object on a canvas. Its anchors are points of the parent's rectangle from 0 to 1 (y up); between equal
/// anchors the size is its own, between different ones it stretches with the parent. The layout turns all of this into the
/// object's local position and <see cref="Rect"/>.
/// </summary>
public sealed partial class Area : Component
{
    private static readonly Vector2 s_middle = new(0.5f, 0.5f);
    private Vector2 _anchorMin = s_middle, _anchorMax = s_middle, _pivot = s_middle;
    private Vector2 _anchoredPosition, _sizeDelta = new(100, 100);
    private bool _clips;
    private Vector2 _clipRoom;

    public Vector2 AnchorMin { get => _anchorMin; set => Set(ref _anchorMin, value); }
    public Vector2 AnchorMax { get => _anchorMax; set => Set(ref _anchorMax, value); }
    public Vector2 Pivot { get => _pivot; set => Set(ref _pivot, value); }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition { get => _anchoredPosition; set => Set(ref _anchoredPosition, value); }

    /// <summary>The size, less the distance between the anchors.</summary>
    public Vector2 SizeDelta { get => _sizeDelta; set => Set(ref _sizeDelta, value); }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>
    /// As the layout makes it, around the pivot. Whatever changed before is laid out first; what is inactive goes by its anchors
    /// alone.
    /// </summary>
    public Rect Rect
    {
        get
        {
            Root?.LayOut();
            if (!Object.IsActive && Object.Parent?.Area is { } parent) PlaceByAnchors(parent.Rect);
            return Box;
        }
    }

    /// <summary>What lies below it is seen and touched only within its rectangle.</summary>
    public bool Clips
    {
        get => _clips;
        set
        {
            if (_clips == value) return;
            _clips = value;
            LookChanged();
        }
    }

    /// <summary>So far beyond its edges it doesn't cut yet: for what sticks out at the corner of a card.</summary>
    internal Vector2 ClipRoom
    {
        get => _clipRoom;
        set
        {
            if (_clipRoom == value) return;
            _clipRoom = value;
            LookChanged();
        }
    }

    /// <summary>The canvas on the same object.</summary>
    internal Canvas? Canvas { get; set; }

    /// <summary>The canvas that it stands on in the end.</summary>
    internal Canvas? Root => Nearest?.Root;

    private Canvas? Nearest
    {
        get
        {
            for (var at = Object; at is not null; at = at.Parent)
                if (at.Area?.Canvas is { } canvas) return canvas;
            return null;
        }
    }

    /// <summary>Gives it that size whatever its anchors are.</summary>
    public void SetSize(Vector2 size) =>
        SizeDelta = size - (_anchorMax - _anchorMin) * (Object.Parent?.Area?.Rect.Size ?? default);
    public void SetWidth(float width) => SetSize(new Vector2(width, Rect.Height));
    public void SetHeight(float height) => SetSize(new Vector2(Rect.Width, height));

    /// <summary>Fills its parent, less a margin.</summary>
    public void Stretch(float margin = 0)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        SetOffsets(new Vector2(margin), new Vector2(-margin));
    }

    /// <summary>A point of the area in pixels of the window.</summary>
    public Vector2 ToScreen(Vector2 local)
    {
        var world = ToWorld(local);
        return Root is { IsInWorld: true, View: { } camera } ? camera.WorldToScreen(world).AsVector2() : world.AsVector2();
    }

    /// <summary>The upright rectangle around it in pixels of the window.</summary>
    internal Rect OnScreen
    {
        get
        {
            var box = Rect;
            return Rect.Around(ToScreen(box.Min), ToScreen(new Vector2(box.X, box.Top)), ToScreen(box.Max), ToScreen(new Vector2(box.Right, box.Y)));
        }
    }

    /// <summary>The point of the area, or of the plane it lies in, that is seen at a pixel of the window.</summary>
    public Vector2 FromScreen(Vector2 pixel)
    {
        if (Root is not { IsInWorld: true, View: { } camera }) return FromWorld(new Vector3(pixel, 0));
        var ray = camera.ScreenRay(pixel);
        var steepness = Vector3.Dot(ray.Direction, Object.Forward);
        var away = Vector3.Dot(Object.Position - ray.Origin, Object.Forward);
        return FromWorld(steepness == 0 ? ray.Origin : ray.At(away / steepness));
    }

    /// <summary>On a canvas over the window, a unit of the world is a pixel.</summary>
    public Vector3 ToWorld(Vector2 local)
    {
        Root?.LayOut();
        return Object.ToWorld(new Vector3(local, 0));
    }

    public Vector2 FromWorld(Vector3 point)
    {
        Root?.LayOut();
        return Object.ToLocal(point).AsVector2();
    }

    /// <summary>Lower left, upper left, upper right and lower right in the world.</summary>
    public Vector3[] WorldCorners()
    {
        var box = Rect;
        return [ToWorld(box.Min), ToWorld(new Vector2(box.X, box.Top)), ToWorld(box.Max), ToWorld(new Vector2(box.Right, box.Y))];
    }

    protected override void OnCreated()
    {
        if (Object.Area is not null) World.Log.Error($"{Object.Path} has two areas");
        Object.Area = this;
        LayoutChanged();
    }

    /// <summary>The canvas that shows it has to be painted again.</summary>
    internal void LookChanged()
    {
        if (Nearest?.Painted is not { } canvas) return;
        canvas.IsLookOld = true;
        World.Painter.SomethingMoved();
    }

    internal void LayoutChanged()
    {
        LookChanged();
        Root?.LayoutChanged();
    }

    /// <summary>Its object was moved, turned or scaled.</summary>
    internal void PoseChanged()
    {
        if (Canvas is { IsPaintedAlone: true }) Canvas.HasMoved();
        else LookChanged();
    }

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        AnchoredPosition = min + (max - min) * _pivot;
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        if (Object is not null) Root?.LayoutChanged();
    }
}
