using System.Buffers;
using System.Collections;

namespace Pax.Engine;

/// <summary>
/// A list that may change during a `foreach`, which iterates over a copy made at its start. Items that are removed meanwhile still come up,
/// so the loop has to check whether they are still in use.
/// </summary>
public sealed class LiveList<T> : IReadOnlyCollection<T>
{
    private readonly List<T> _items = [];

    public int Count => _items.Count;
    public T this[int index] => _items[index];

    public void Add(T item) => _items.Add(item);
    public void Insert(int index, T item) => _items.Insert(index, item);
    public int IndexOf(T item) => _items.IndexOf(item);
    public bool Remove(T item) => _items.Remove(item);
    public bool Contains(T item) => _items.Contains(item);
    public void Clear() => _items.Clear();

    /// <summary>Calls "step" for each item. If "step" throws an exception, that is logged once, and the other items still get their call.</summary>
    /// <param name="with">Second argument of "step", which therefore needs no closure.</param>
    /// <param name="doing">What "step" does, for the log.</param>
    public void Each<TWith>(Log log, TWith with, Action<T, TWith> step, string doing)
    {
        foreach (var item in this)
        {
            try { step(item, with); }
            catch (Exception exception) { log.ErrorOnce(exception, $"{doing}: {item}"); }
        }
    }

    public Walk GetEnumerator() => new(_items);
    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Enumerates a copy of a list, in a rented array. Also used for ordinary lists that may change during a `foreach`.</summary>
    public struct Walk : IEnumerator<T>
    {
        private readonly T[] _snapshot;
        private readonly int _count;
        private int _next;

        internal Walk(List<T> items)
        {
            _count = items.Count;
            _snapshot = _count == 0 ? [] : ArrayPool<T>.Shared.Rent(_count);
            items.CopyTo(_snapshot);
        }

        public readonly Walk GetEnumerator() => this;
        public readonly T Current => _snapshot[_next - 1];
        readonly object? IEnumerator.Current => Current;

        public bool MoveNext() => _next++ < _count;
        public void Reset() => _next = 0;

        public readonly void Dispose()
        {
            if (_count > 0) ArrayPool<T>.Shared.Return(_snapshot, clearArray: true);
        }
    }
}
