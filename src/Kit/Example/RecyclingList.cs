using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Kit.Example;

/// <summary>A long list with a cell for each row that is in sight, and no more. They are used again as it scrolls.</summary>
public sealed class RecyclingList : Component, ILateFrame
{
    private readonly List<(Component Cell, int Row)> _cells = [];
    private ScrollView _scroll = null!;
    private float _rowHeight;
    private int _count;
    private Func<Layout, Component> _make = null!;
    private Action<Component, int> _show = null!;

    /// <param name="show">Writes a row into a cell that was made for another.</param>
    public static RecyclingList Make<TCell>(
        Layout ui, string name, float rowHeight, Func<Layout, TCell> make, Action<TCell, int> show) where TCell : Component
    {
        var scroll = ui.List(name);
        scroll.Content!.Object.Get<Arrangement>()!.FitsContent = false;
        return scroll.Object.Add<RecyclingList>(list =>
        {
            list._scroll = scroll;
            list._rowHeight = rowHeight;
            list._make = make;
            list._show = (cell, row) => show((TCell)cell, row);
        });
    }

    public int CellCount => _cells.Count;

    /// <summary>From its start.</summary>
    public void ReloadData(int count)
    {
        _count = count;
        _scroll.Content!.SizeDelta = new Vector2(0, count * _rowHeight);
        _scroll.Position = Vector2.UnitY;
        for (var i = 0; i < _cells.Count; i++) _cells[i] = (_cells[i].Cell, -1);
    }

    public void OnLateFrame(float seconds)
    {
        var height = _scroll.Viewport!.Rect.Height;
        var hidden = (1 - _scroll.Position.Y) * MathF.Max(0, _count * _rowHeight - height);
        var first = (int)(hidden / _rowHeight);
        var last = Math.Min(_count - 1, (int)((hidden + height) / _rowHeight));

        // Each row has its place among the cells, so one that stays in sight keeps its cell.
        var needed = (int)(height / _rowHeight) + 2;
        while (_cells.Count < needed) _cells.Add((_make(new Layout(_scroll.Content!.Object)), -1));
        for (var i = 0; i < _cells.Count; i++)
        {
            var row = first + (i - first % _cells.Count + _cells.Count) % _cells.Count;
            var (cell, shown) = _cells[i];
            var isSeen = row <= last;
            if (cell.Object.ActiveSelf != isSeen) cell.Object.ActiveSelf = isSeen;
            if (!isSeen || row == shown) continue;
            Place(cell, row);
            _show(cell, row);
            _cells[i] = (cell, row);
        }
    }

    private void Place(Component cell, int row)
    {
        cell.Object.Need<Preferred>().IsIgnored = true;
        var area = cell.Object.Area!;
        area.AnchorMin = Vector2.UnitY;
        area.AnchorMax = Vector2.One;
        area.Pivot = new Vector2(0.5f, 1);
        area.SizeDelta = new Vector2(0, _rowHeight - 4);
        area.AnchoredPosition = new Vector2(0, -row * _rowHeight);
    }
}
