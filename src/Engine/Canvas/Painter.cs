using System.Numerics;

namespace Pax.Engine;

/// <summary>Paints all canvases into one list for the window. What did not change is not painted again.</summary>
public sealed class Painter(World world)
{
    private readonly List<Canvas> _canvases = [];
    private readonly DrawList _all = new();
    private readonly Brush _brush = new(world.Pictures);
    private (Camera?, Vector3, Quaternion, float, float, Vector2) _sight;
    private bool _isTreeOld, _isLayoutOld, _isOld;

    /// <summary>Grows with every change of the tree: who looked something up in it looks again.</summary>
    internal int TreeVersion { get; private set; }

    /// <summary>Grows when the main camera moves or the window changes.</summary>
    internal int SightVersion { get; private set; }

    /// <summary>All that is to be seen now. It is always the same list; its version tells whether anything changed.</summary>
    public DrawList Paint()
    {
        LayOut();
        if (world.Pictures.TryClean())
            foreach (var canvas in _canvases) canvas.IsLookOld = _isOld = true;
        if (!_isOld) return _all;
        var hasChanged = _isTreeOld;
        _isOld = false;
        _isTreeOld = false;
        foreach (var canvas in _canvases)
            if (canvas is { IsPaintedAlone: true, IsShown: true }) hasChanged |= canvas.Refresh(_brush);
        if (!hasChanged) return _all;
        _canvases.Sort(Canvas.Compare);
        _all.Clear();
        foreach (var canvas in _canvases)
            if (canvas is { IsPaintedAlone: true, IsShown: true }) canvas.AppendTo(_all);
        return _all;
    }

    /// <summary>Everything that catches the pointer at a pixel, topmost first.</summary>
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
        _isTreeOld = true;
        SomethingMoved();
    }

    internal void SomethingMoved() => _isLayoutOld = _isOld = true;

    internal void LayOut()
    {
        LookThroughCamera();
        if (!_isLayoutOld) return;
        _isLayoutOld = false;
        foreach (var canvas in _canvases)
            if (canvas.Above is null) canvas.LayOut();
    }

    private void LookThroughCamera()
    {
        var eye = world.MainCamera;
        var (place, turn) = eye is null ? default : (eye.Object.Position, eye.Object.Rotation);
        var sight = (eye, place, turn, eye?.FieldOfView ?? 0, eye?.OrthographicSize ?? 0, world.Screen.Size);
        if (sight == _sight) return;
        _sight = sight;
        SightVersion++;
        SomethingMoved();
    }
}
