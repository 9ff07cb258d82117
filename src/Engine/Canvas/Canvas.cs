using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// Where a tree of areas is shown: over the window, or at a point of the world. The scale of its object is the canvas's own
/// affair: animate what lies below.
/// </summary>
public sealed partial class Canvas : Component
{
    /// <summary>On a canvas in the city, so many units are a metre: at first they look as large as over the window.</summary>
    public const float UnitsPerMetre = 44;

    private static readonly Vector2 s_tallWindow = new(540, 960), s_wideWindow = new(960, 720);

    private bool _isLayoutOld = true, _hasOwnOrder;
    private Vector2 _laidOutFor;
    private float _match;
    private int _order, _knownTree = -1;
    private Canvas? _above;

    /// <summary>Which side of a tall window a unit grows with: 0 the width, 1 the height. In a wide one, the shorter.</summary>
    public float Match { get => _match; set { _match = value; LayoutChanged(); } }

    /// <summary>It stands in the city, at its object's place, turned like the camera or like the object.</summary>
    public bool IsInWorld { get; set { field = value; LayoutChanged(); } }
    public bool FacesCamera { get; set { field = value; LayoutChanged(); } } = true;

    /// <summary>Facing a camera that comes near, it grows until it is as large as over the window, and no further.</summary>
    public bool HasMostSize { get; set { field = value; LayoutChanged(); } }

    /// <summary>The camera that sees a canvas in the city; the main one unless given.</summary>
    public Camera? Camera { get; set; }

    /// <summary>Canvases with a higher order lie above. One below another inherits its order unless it has its own.</summary>
    public int Order { get => _order; set { _order = value; OrderChanged(); } }
    public bool HasOwnOrder { get => _hasOwnOrder; set { _hasOwnOrder = value; OrderChanged(); } }

    /// <summary>In a window of this size a unit is a pixel.</summary>
    public Vector2 ReferenceSize => World.Screen.IsWide ? s_wideWindow : s_tallWindow;

    /// <summary>Pixels of a unit over the window.</summary>
    public float PixelsPerUnit
    {
        get
        {
            var scale = Vector2.Max(Vector2.One, World.Screen.Size) / ReferenceSize;
            return World.Screen.IsWide
                ? Math.Min(scale.X, scale.Y)
                : MathF.Pow(scale.X, 1 - _match) * MathF.Pow(scale.Y, _match);
        }
    }

    internal Camera? View => Camera ?? World.MainCamera;

    /// <summary>The next canvas up the tree. It is looked up again when the tree has changed.</summary>
    internal Canvas? Above
    {
        get
        {
            if (_knownTree == World.Painter.TreeVersion) return _above;
            _knownTree = World.Painter.TreeVersion;
            return _above = Object.Parent?.GetAbove<Canvas>();
        }
    }

    /// <summary>The one at the top of the tree, which says how large a unit is.</summary>
    public Canvas Root => Above?.Root ?? this;

    /// <summary>Others are painted as a part of the canvas above them, at their place among its areas.</summary>
    internal bool IsPaintedAlone => _hasOwnOrder || Above is null;

    /// <summary>The one that it is painted with.</summary>
    internal Canvas Painted => IsPaintedAlone ? this : Above!.Painted;

    /// <summary>One that is switched off hides those below it, too.</summary>
    internal bool IsShown => IsLive && Above?.IsShown != false;

    protected override void OnCreated()
    {
        (Object.Area ?? Object.Add<Area>()).Canvas = this;
        LayoutChanged();
    }

    protected override void OnEnabled()
    {
        World.Painter.Add(this);
        LayoutChanged();
        Object.Parent?.Area?.LookChanged();
    }

    protected override void OnDisabled()
    {
        World.Painter.Remove(this);
        Object.Parent?.Area?.LookChanged();
    }

    internal void LayoutChanged()
    {
        _isLayoutOld = true;
        if (Object is not null) HasMoved();
    }

    /// <summary>Lays out all that stands on it, if anything changed.</summary>
    internal void LayOut()
    {
        if (IsInWorld && FacesCamera) TurnToCamera();
        if (!_isLayoutOld && _laidOutFor == World.Screen.Size) return;
        _isLayoutOld = false;
        _laidOutFor = World.Screen.Size;
        var area = Object.Area!;
        if (IsInWorld)
        {
            if (!FacesCamera) Object.LocalScale = new Vector3(1 / UnitsPerMetre);
            area.Resize(area.SizeDelta);
        }
        else
        {
            Object.LocalScale = new Vector3(PixelsPerUnit);
            Object.LocalPosition = new Vector3(World.Screen.Size * area.Pivot, 0);
            area.Resize(World.Screen.Size / PixelsPerUnit);
        }
        area.LayOutBelow();
        // Objects without an area got theirs on the way, after others were measured.
        if (_isLayoutOld) LayOut();
    }

    private void OrderChanged()
    {
        if (Object is null) return;
        World.Painter.TreeChanged();
        Object.Area?.LookChanged();
        Object.Parent?.Area?.LookChanged();
    }
}
