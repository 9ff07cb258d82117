using System.Numerics;
using System.Runtime.InteropServices;

namespace Pax.Engine;

/// <summary>Paints all canvases into one list for the window. What did not change is not painted again.</summary>
public sealed class Painter(World world)
{
    private readonly List<Canvas> _canvases = [];
    private readonly DrawList _all = new();
    private readonly Brush _brush = new(world.Pictures);
    private bool _isOrderOld;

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

    internal void ForgetOrder() => _isOrderOld = true;

    internal void LayOut()
    {
        foreach (var canvas in _canvases)
            if (canvas.Above is null) canvas.LayOut();
    }

    /// <summary>All that is to be seen now. The list stays the same object; its version tells whether anything changed.</summary>
    public DrawList Paint()
    {
        LayOut();
        var isOld = _isOrderOld;
        _isOrderOld = false;
        if (isOld) _canvases.Sort((a, b) => a.Order.CompareTo(b.Order));
        if (world.Pictures.TryClean())
            foreach (var canvas in _canvases) canvas.LookChanged();
        foreach (var canvas in _canvases)
        {
            if (!canvas.IsLookOld) continue;
            canvas.IsLookOld = false;
            isOld = true;
            canvas.Drawn.Clear();
            _brush.Begin(canvas.Drawn);
            Paint(canvas.Object.Area!, canvas.Object.Area!.ToParent, 1, null);
        }
        if (isOld) Compose();
        return _all;
    }

    private void Paint(Area area, in Matrix3x2 toPixels, float alpha, Rect? clip)
    {
        foreach (var component in area.Object.Components)
            if (component is Group { IsLive: true } group) alpha *= group.Alpha;
        if (alpha <= 0) return;
        _brush.Set(toPixels, alpha, clip);
        foreach (var component in area.Object.Components)
            if (component is Graphic { IsLive: true } graphic) graphic.Paint(_brush, area.Rect);
        if (area.Clips) clip = area.Rect.Through(toPixels).Within(clip ?? new Rect(0, 0, world.Screen.Width, world.Screen.Height));
        foreach (var child in area.Object.Children)
            if (child is { IsActive: true, Area: { } below } && below.Canvas?.IsPaintedAlone != true)
                Paint(below, below.ToParent * toPixels, alpha, clip);
    }

    private void Compose()
    {
        _all.Clear();
        foreach (var canvas in _canvases)
            foreach (var batch in canvas.Drawn.Batches)
                CollectionsMarshal.AsSpan(canvas.Drawn.Vertices).Slice(batch.First, batch.Count).CopyTo(_all.Add(batch.Count, batch.Texture, batch.IsGrey, batch.Clip));
    }
}
