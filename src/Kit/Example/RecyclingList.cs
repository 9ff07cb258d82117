using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Kit.Example;

/// <summary>A scrolling list with cells only for the visible rows. It reuses them for other rows while the player scrolls.</summary>
public sealed class RecyclingList : Component, ILateFrame
{
    /// <summary>Each cell with the index of the row that it shows. The index is null if the cell still has to be filled.</summary>
    private readonly List<(Component Cell, int? Row)> _cells = [];
    private ScrollView _scroll = null!;
    private float _rowHeight;
    private int _rowCount;
    private Func<Layout, Component> _makeCell = null!;
    private Action<Component, int> _fillCell = null!;

    /// <summary>Creates an empty list. <see cref="ReloadData"/> fills it.</summary>
    /// <param name="rowHeight">Height of a row, in units of the canvas.</param>
    /// <param name="make">Creates an empty cell.</param>
    /// <param name="show">Writes the row with this index into a cell, which may have shown another row before.</param>
    public static RecyclingList Make<TCell>(
        Layout ui, string name, float rowHeight, Func<Layout, TCell> make, Action<TCell, int> show) where TCell : Component
    {
        var scroll = ui.List(name);
        scroll.Content!.Object.Get<Arrangement>()!.FitsContent = false;
        return scroll.Object.Add<RecyclingList>(list =>
        {
            list._scroll = scroll;
            list._rowHeight = rowHeight;
            list._makeCell = make;
            list._fillCell = (cell, row) => show((TCell)cell, row);
        });
    }

    public int CellCount => _cells.Count;

    /// <summary>Shows this number of rows, scrolled to the first one. All visible cells are filled anew.</summary>
    public void ReloadData(int count)
    {
        _rowCount = count;
        _scroll.Content!.SizeDelta = new Vector2(0, count * _rowHeight);
        _scroll.Position = Vector2.UnitY;
        for (var i = 0; i < _cells.Count; i++) _cells[i] = (_cells[i].Cell, Row: null);
    }

    public void OnLateFrame(float seconds)
    {
        var height = _scroll.Viewport!.Rect.Height;
        var scrolledBy = (1 - _scroll.Position.Y) * MathF.Max(0, _rowCount * _rowHeight - height);
        var firstVisibleRow = (int)(scrolledBy / _rowHeight);
        var lastVisibleRow = Math.Min(_rowCount - 1, (int)((scrolledBy + height) / _rowHeight));

        var neededCells = (int)(height / _rowHeight) + 2;
        while (_cells.Count < neededCells) _cells.Add((_makeCell(new Layout(_scroll.Content!.Object)), null));
        for (var i = 0; i < _cells.Count; i++)
        {
            var row = FindRowOfCell(i, firstVisibleRow);
            var (cell, shownRow) = _cells[i];
            var isVisible = row <= lastVisibleRow;
            if (cell.Object.ActiveSelf != isVisible) cell.Object.ActiveSelf = isVisible;
            if (!isVisible || row == shownRow) continue;
            MoveToRow(cell, row);
            _fillCell(cell, row);
            _cells[i] = (cell, row);
        }
    }

    /// <summary>
    /// Returns the index of the row that a cell has to show. This index modulo the number of cells is always <paramref name="cellIndex"/>, so that a
    /// row keeps its cell while the list scrolls.
    /// </summary>
    private int FindRowOfCell(int cellIndex, int firstVisibleRow) =>
        firstVisibleRow + (cellIndex - firstVisibleRow % _cells.Count + _cells.Count) % _cells.Count;

    private void MoveToRow(Component cell, int row)
    {
        cell.Object.Need<Preferred>().IsIgnored = true; // The cell's anchors place it, not the list's arrangement.
        var area = cell.Object.Area!;
        area.AnchorMin = Vector2.UnitY;
        area.AnchorMax = Vector2.One;
        area.Pivot = new Vector2(0.5f, 1);
        area.SizeDelta = new Vector2(0, _rowHeight - 4);
        area.AnchoredPosition = new Vector2(0, -row * _rowHeight);
    }
}
