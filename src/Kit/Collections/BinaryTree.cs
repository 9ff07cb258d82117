namespace Torvane.Collections.Trees.BinaryTree;

public sealed class DuplicateItemException(string message) : Exception(message);
public sealed class ItemNotFoundException(string message) : Exception(message);

/// <summary>A sorted set that throws an exception if an element is inserted twice, or if the element to remove is missing.</summary>
public sealed class BinaryTree<T> where T : IComparable<T>
{
    private readonly SortedSet<T> _nodes = [];

    public int NodeCount => _nodes.Count;
    public bool IsEmpty => NodeCount == 0;

    public void Insert(T data)
    {
        if (!_nodes.Add(data)) throw new DuplicateItemException($"Duplicated item {data}");
    }

    public void Remove(T data)
    {
        if (!_nodes.Remove(data)) throw new ItemNotFoundException($"Not found{data}");
    }

    public T? Find(T data) => _nodes.TryGetValue(data, out var found) ? found : default;
    public T? FindMin() => _nodes.Min;
    public T? FindMax() => _nodes.Max;

    public void RemoveMin()
    {
        if (!IsEmpty) _nodes.Remove(_nodes.Min!);
    }

    public int Count() => NodeCount;
    public void Clear() => _nodes.Clear();
}
