namespace Torvane.Core;

/// <summary>
/// The rows of a table by id, in the order of the document. A game adds columns by overriding a table with one of its own row class:
/// <c>public override ITable&lt;OwnRow&gt; inApps { get; } = new Table&lt;OwnRow&gt;();</c>
/// </summary>
public interface ITable<out T> where T : class
{
    IReadOnlyCollection<string> Keys { get; }
    IReadOnlyCollection<T> Values { get; }
    T this[string id] { get; }
    bool ContainsKey(string id);
    T? GetValueOrDefault(string id);

    /// <summary>Adds or replaces a row. If it isn't of the table's row class, the entry becomes null.</summary>
    void Set(string id, object row);
    void Clear();
}

public sealed class Table<T> : OrderedDictionary<string, T>, ITable<T> where T : class
{
    IReadOnlyCollection<string> ITable<T>.Keys => Keys;
    IReadOnlyCollection<T> ITable<T>.Values => Values;
    public T? GetValueOrDefault(string id) => TryGetValue(id, out var row) ? row : null;
    public void Set(string id, object row) => this[id] = (row as T)!;
}
