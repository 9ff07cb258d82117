using System.Numerics;

namespace Pax.Engine;

/// <summary>Paints all canvases into one draw list for the window. Canvases that haven't changed aren't painted again.</summary>
public sealed class Painter(World world)
{
    private readonly List<Canvas> _canvases = [];
    private readonly DrawList _all = new();
    private readonly Brush _brush = new(world.Pictures);
    private (Camera?, Vector3, Quaternion, (float, float, float, bool), Vector2) _sight;
    private bool _hasTreeChanged, _needsLayout, _needsPainting;

    /// <summary>
    /// Increases with every change of the scene tree. Values that were looked up in the tree are valid as long as this number stays the same.
    /// </summary>
    internal int TreeVersion { get; private set; }

    /// <summary>Increases when the main camera moves, turns, zooms or is replaced, and when the size of the window changes.</summary>
    internal int SightVersion { get; private set; }

    /// <summary>
    /// Returns everything that the interface shows in this frame. This is always the same object: <see cref="DrawList.Version"/> increases when its
    /// contents change.
    /// </summary>
    public DrawList Paint()
    {
        LayOut();
        if (world.Pictures.ClearSheetsIfTooMany())
        {
            foreach (var canvas in _canvases) canvas.NeedsPainting = true;
            _needsPainting = true;
        }
        if (!_needsPainting) return _all;
        var hasChanged = _hasTreeChanged;
        _needsPainting = false;
        _hasTreeChanged = false;
        foreach (var canvas in _canvases)
            if (canvas is { IsPaintedAlone: true, IsShown: true }) hasChanged |= canvas.PaintIfNeeded(_brush);
        if (!hasChanged) return _all;
        _canvases.Sort(Canvas.Compare);
        _all.Clear();
        foreach (var canvas in _canvases)
            if (canvas is { IsPaintedAlone: true, IsShown: true }) canvas.AppendTo(_all);
        return _all;
    }

    /// <summary>Fills the list with the objects that the pointer hits at this pixel, the topmost one first.</summary>
    internal void CollectAt(Vector2 pixel, List<SceneObject> found)
    {
        found.Clear();
        LayOut();
        _canvases.Sort(Canvas.Compare);
        for (var i = _canvases.Count - 1; i >= 0; i--)
        {
            if (_canvases[i] is not { IsPaintedAlone: true, IsShown: true }) continue;
            var first = found.Count;
            _canvases[i].CollectAt(pixel, found);
            found.Reverse(first, found.Count - first);
        }
    }

    internal void Add(Canvas canvas)
    {
        _canvases.Add(canvas);
        TreeChanged();
    }

    internal void Remove(Canvas canvas)
    {
        _canvases.Remove(canvas);
        TreeChanged();
    }

    internal void TreeChanged()
    {
        TreeVersion++;
        _hasTreeChanged = true;
        RequestUpdate();
    }

    /// <summary>Makes the next <see cref="LayOut"/> and the next <see cref="Paint"/> look for canvases that have changed.</summary>
    internal void RequestUpdate()
    {
        _needsLayout = true;
        _needsPainting = true;
    }

    internal void LayOut()
    {
        NoticeCameraChange();
        if (!_needsLayout) return;
        _needsLayout = false;
        foreach (var canvas in _canvases)
            if (canvas.Above is null) canvas.LayOut();
    }

    private void NoticeCameraChange()
    {
        var eye = world.MainCamera;
        var (place, turn) = eye is null ? default : (eye.Object.Position, eye.Object.Rotation);
        var sight = (eye, place, turn, eye?.Lens ?? default, world.Screen.Size);
        if (sight == _sight) return;
        _sight = sight;
        SightVersion++;
        RequestUpdate();
    }
}
