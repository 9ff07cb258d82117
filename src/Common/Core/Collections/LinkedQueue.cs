namespace Torvane.Core.Game.Utils;

/// <summary>A queue (first in, first out) from which any element can be removed.</summary>
public sealed class LinkedQueue<T>
{
    private readonly LinkedList<T> _list = [];

    public int Count => _list.Count;

    public void Enqueue(T t) => _list.AddLast(t);

    public T Dequeue()
    {
        var head = Peek();
        _list.RemoveFirst();
        return head;
    }

    public T Peek() => _list.First is { } head ? head.Value : throw new InvalidOperationException("The queue is empty");
    public bool Remove(T t) => _list.Remove(t);
    public void Clear() => _list.Clear();
}
