namespace Torvane.Kernel.Collections;

/// <summary>A queue that returns the lowest element first. The order of equal elements is undefined.</summary>
/// <param name="size">Number of elements for which memory is reserved at first.</param>
public sealed class PriorityQueue<T>(Comparison<T> compareFunction, int size = 1)
{
    private readonly PriorityQueue<T, T> _queue = new(size, Comparer<T>.Create(compareFunction));

    public int length => _queue.Count;
    public bool IsEmpty() => length == 0;

    public PriorityQueue<T> Enqueue(T value)
    {
        _queue.Enqueue(value, value);
        return this;
    }

    public PriorityQueue<T> EnqueueArray(IEnumerable<T> values)
    {
        foreach (var value in values) Enqueue(value);
        return this;
    }

    public T? Dequeue() => _queue.TryDequeue(out var value, out _) ? value : default;
    public T Peek() => _queue.Peek();
    public void Clear() => _queue.Clear();

    public PriorityQueue<T> Clone() => new PriorityQueue<T>(compareFunction, length).EnqueueArray(ToArray());

    /// <summary>All elements, the lowest first.</summary>
    public T[] ToArray() => [.. _queue.UnorderedItems.Select(item => item.Element).Order(Comparer<T>.Create(compareFunction))];
    public override string ToString() => $"[{string.Join(',', ToArray())}]";
}
