using System.Numerics;
using System.Runtime.InteropServices;

namespace Pax.Engine;

public sealed partial class Canvas
{
    private readonly DrawList _drawn = new();
    private Inherited _inherited;
    private Matrix3x2 _toScreen = Matrix3x2.Identity;
    private bool _isInSight = true, _isPlaceNew;
    private float _distance, _detail = 1;
    private int _seenFrom = -1, _turnedFor = -1;

    /// <summary>Something on it changed since it was painted.</summary>
    internal bool IsLookOld { get; set; } = true;

    internal bool StandsInWorld => Root.IsInWorld;

    private int InheritedOrder => _hasOwnOrder ? _order : Above?.InheritedOrder ?? _order;

    /// <summary>From back to front: the city's canvases from far to near, then those over the window.</summary>
    internal static int Compare(Canvas a, Canvas b)
    {
        if (a == b) return 0;
        if (a.StandsInWorld != b.StandsInWorld) return a.StandsInWorld ? -1 : 1;
        var order = a.InheritedOrder.CompareTo(b.InheritedOrder);
        if (order == 0) order = b._distance.CompareTo(a._distance);
        return order != 0 ? order : a.Object.CompareTreeOrder(b.Object);
    }

    /// <summary>Looks up where it lies, and paints it if anything on it changed. Says whether the window has to know.</summary>
    internal bool Refresh(Brush brush)
    {
        Locate();
        var hasMoved = _isPlaceNew;
        _isPlaceNew = false;
        if (!IsLookOld || !_isInSight) return hasMoved;
        IsLookOld = false;
        _drawn.Clear();
        brush.Begin(_drawn, _detail);
        Paint(brush, Object.Area!, _inherited);
        return true;
    }

    /// <summary>Its object was moved, or one above it.</summary>
    internal void HasMoved()
    {
        _seenFrom = _turnedFor = -1;
        World.Painter.SomethingMoved();
    }

    internal void AppendTo(DrawList all)
    {
        if (!_isInSight) return;
        foreach (var batch in _drawn.Batches)
        {
            var from = CollectionsMarshal.AsSpan(_drawn.Vertices).Slice(batch.First, batch.Count);
            var to = all.Add(
                batch.Count, batch.Texture, batch.Finish, batch.Clip?.Through(_toScreen), batch.Material, isNew: batch.Material is not null);
            from.CopyTo(to);
            if (_toScreen.IsIdentity) continue;
            foreach (ref var vertex in to) vertex.Position = Vector2.Transform(vertex.Position, _toScreen);
        }
    }

    /// <summary>Adds what lies under a pixel, topmost last.</summary>
    internal void CollectAt(Vector2 pixel, List<SceneObject> found)
    {
        Locate();
        if (_isInSight && Matrix3x2.Invert(_toScreen, out var back))
            CollectAt(Object.Area!, _inherited, Vector2.Transform(pixel, back), found);
    }

    private static void Paint(Brush brush, Area area, in Inherited inherited)
    {
        if (inherited.Alpha <= 0) return;
        brush.Set(inherited);
        foreach (var component in area.Object.ComponentSpan)
        {
            if (component is not Graphic { IsLive: true } graphic) continue;
            brush.Finish = graphic.Finish;
            brush.Material = null;
            graphic.Paint(brush, area.Box);
        }
        foreach (var child in area.Object.ChildSpan)
            if (Below(child) is { } below) Paint(brush, below, inherited.Enter(below));
    }

    private static void CollectAt(Area area, in Inherited inherited, Vector2 point, List<SceneObject> found)
    {
        if (inherited.Clip?.Contains(point) == false) return;
        if (inherited.CatchesPointer && CatcherOf(area.Object) is { } graphic && Matrix3x2.Invert(inherited.ToPixels, out var back)
            && graphic.Covers(Vector2.Transform(point, back), area.Box)) found.Add(area.Object);
        foreach (var child in area.Object.ChildSpan)
            if (Below(child) is { } below) CollectAt(below, inherited.Enter(below), point, found);
    }

    private static Graphic? CatcherOf(SceneObject thing)
    {
        foreach (var component in thing.ComponentSpan)
            if (component is Graphic { IsLive: true, CatchesPointer: true } graphic) return graphic;
        return null;
    }

    /// <summary>The area of a child, if it belongs to the same painting.</summary>
    private static Area? Below(SceneObject child) =>
        child is { IsActive: true, Area: { Canvas: null or { IsLive: true, IsPaintedAlone: false } } area } ? area : null;

    /// <summary>Looks up what lies above it, and where it is seen.</summary>
    private void Locate()
    {
        var root = Root;
        if (root.IsInWorld) root.LocateInWorld();
        else root._detail = PixelsPerUnit;
        if (root == this && IsInWorld && !_isPlaceNew && !IsLookOld) return;
        _toScreen = root._toScreen;
        _isInSight = root._isInSight;
        _distance = root._distance;
        _detail = root._detail;
        var inherited = FindInherited(Object.Area!);
        if (inherited == _inherited) return;
        _inherited = inherited;
        IsLookOld = true;
    }

    private static Inherited FindInherited(Area area)
    {
        if (area.Canvas is not { Above: null } root) return FindInherited(area.Object.Parent!.Area!).Enter(area);
        return Inherited.Nothing.Enter(area, root.IsInWorld ? Matrix3x2.CreateScale(root._detail) : area.ToParent);
    }

    private void TurnToCamera()
    {
        if (_turnedFor == World.Painter.SightVersion && Camera is null) return;
        if (View is { } eye && Object.Rotation != eye.Object.Rotation) Object.Rotation = eye.Object.Rotation;
        var size = MetresPerUnit;
        if (MathF.Abs(Object.LocalScale.X / size - 1) > 1e-4f) Object.LocalScale = new Vector3(size);
        _ = Object.Rotation; // Only a pose that somebody has read tells of its next change.
        _turnedFor = World.Painter.SightVersion;
    }

    private float MetresPerUnit
    {
        get
        {
            const float usual = 1 / UnitsPerMetre;
            if (!HasMostSize || View is not { } eye) return usual;
            var metre = eye.ToPixel(Object.Position + eye.Object.Right).X - eye.ToPixel(Object.Position).X;
            return metre > 0 ? Math.Min(usual, PixelsPerUnit / metre) : usual;
        }
    }

    private void LocateInWorld()
    {
        if (_seenFrom == World.Painter.SightVersion && Camera is null) return;
        _seenFrom = World.Painter.SightVersion;
        _isPlaceNew = true;
        var eye = View;
        var origin = eye?.WorldToScreen(Object.Position) ?? default;
        _isInSight = eye is not null && origin.Z > eye.Near;
        if (!_isInSight) return;
        _distance = origin.Z;
        const float far = 10 * UnitsPerMetre;
        var right = (eye!.WorldToScreen(Object.ToWorld(new Vector3(far, 0, 0))) - origin).AsVector2() / far;
        var up = (eye.WorldToScreen(Object.ToWorld(new Vector3(0, far, 0))) - origin).AsVector2() / far;
        // It is drawn a little too large, in steps, so that a camera on its way does not paint it anew each frame. One of the most size
        // lies exactly on a step, and no rounding lifts it to the next.
        const float rounding = 0.01f;
        _detail = MathF.Pow(2, MathF.Ceiling(MathF.Log2(Math.Max(right.Length(), 0.01f)) * 2 - rounding) / 2);
        _toScreen = Matrix3x2.CreateScale(1 / _detail) * new Matrix3x2(right.X, right.Y, up.X, up.Y, origin.X, origin.Y);
    }
}
