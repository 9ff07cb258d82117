using System.Numerics;

namespace Pax.Engine;

/// <summary>Paints all canvases into one list for the window. What did not change is not painted again.</summary>
public sealed class Painter(World world)
{
    private readonly List<Canvas> _canvases = [];
    private readonly DrawList _all = new();
    private readonly Brush _brush = new(world.Pictures);
    private bool _isOrderOld, _isOld;

    /// <summary>All that is to be seen now. It is always the same list; its version tells whether anything changed.</summary>
    public DrawList Paint()
    {
        LayOut();
        if (world.Pictures.TryClean())
            foreach (var canvas in _canvases) canvas.IsLookOld = true;
        var isOld = _isOrderOld;
        foreach (var canvas in _canvases)
            if ((_isOld || canvas.StandsInWorld) && canvas.IsPaintedAlone) isOld |= canvas.Refresh(_brush);
        _isOld = false;
        if (!isOld) return _all;
        Sort();
        _all.Clear();
        foreach (var canvas in _canvases)
            if (canvas.IsPaintedAlone) canvas.AppendTo(_all);
        return _all;
    }

    internal void Add(Canvas canvas)
    {
        _canvases.Add(canvas);
        ForgetOrder();
    }

    internal void Remove(Canvas canvas)
    {
        _canvases.Remove(canvas);
        ForgetOrder();
    }

    internal void ForgetOrder() => _isOrderOld = _isOld = true;
    internal void SomethingMoved() => _isOld = true;

    internal void LayOut()
    {
        foreach (var canvas in _canvases)
            if (canvas.Above is null) canvas.LayOut();
    }

    /// <summary>Everything that catches the pointer at a pixel, topmost first.</summary>
    internal void CollectAt(Vector2 pixel, List<SceneObject> found)
    {
        found.Clear();
        LayOut();
        Sort();
        for (var i = _canvases.Count - 1; i >= 0; i--)
        {
            if (!_canvases[i].IsPaintedAlone) continue;
            var first = found.Count;
            _canvases[i].CollectAt(pixel, found);
            found.Reverse(first, found.Count - first);
        }
    }

    private void Sort()
    {
        _canvases.Sort(Canvas.Compare);
        _isOrderOld = false;
    }
}
