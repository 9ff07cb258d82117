using System.Numerics;

namespace Pax.Engine;

/// <summary>Where a tree of areas is shown: over the window, or at a point of the world.</summary>
public sealed class Canvas : Component
{
    private Vector2 _laidOutFor;
    private bool _isLayoutOld = true;
    private int _order;
    private bool _hasOwnOrder;

    /// <summary>In a window of this size a unit is a pixel.</summary>
    public Vector2 ReferenceSize { get; set; } = new(540, 960);

    /// <summary>0 follows the width, 1 the height.</summary>
    public float Match { get; set; }

    /// <summary>It stands in the city, at its object's place, turned like the camera or like the object.</summary>
    public bool IsInWorld { get; set; }
    public bool FacesCamera { get; set; } = true;

    /// <summary>Canvases with a higher order lie above. One below another inherits its order unless it has its own.</summary>
    public int Order { get => _order; set { _order = value; OrderChanged(); } }
    public bool HasOwnOrder { get => _hasOwnOrder; set { _hasOwnOrder = value; OrderChanged(); } }

    /// <summary>What it shows is kept until something on it changes.</summary>
    internal DrawList Drawn { get; } = new();
    internal bool IsLookOld { get; set; } = true;
    internal Canvas? Above => Object.Parent?.GetAbove<Canvas>();

    /// <summary>Others are painted as a part of the canvas above them, at their place among its areas.</summary>
    internal bool IsPaintedAlone => _hasOwnOrder || Above is null;

    protected override void OnCreated()
    {
        (Object.Area ?? Object.Add<Area>()).Canvas = this;
        LayoutChanged();
    }

    protected override void OnEnabled() => World.Painter.Add(this);
    protected override void OnDisabled() => World.Painter.Remove(this);

    internal void LookChanged() => IsLookOld = true;
    internal void LayoutChanged() => _isLayoutOld = IsLookOld = true;

    internal void LayOut()
    {
        if (!_isLayoutOld && _laidOutFor == World.Screen.Size) return;
        (_isLayoutOld, _laidOutFor) = (false, World.Screen.Size);
        var area = Object.Area!;
        if (!IsInWorld)
        {
            var scale = World.Screen.Size / ReferenceSize;
            var pixels = MathF.Pow(scale.X, 1 - Match) * MathF.Pow(scale.Y, Match);
            area.Resize(World.Screen.Size / pixels);
            Object.LocalScale = new Vector3(pixels);
            Object.LocalPosition = new Vector3(World.Screen.Size * area.Pivot, 0);
        }
        else area.Resize(area.SizeDelta);
        area.LayOutBelow();
        IsLookOld = true;
    }

    private void OrderChanged()
    {
        if (Object is not null) World.Painter.ForgetOrder();
    }
}
