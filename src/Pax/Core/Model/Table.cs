namespace Torvane.Core;

/// <summary>
/// Rows by id, in the order of the data. A game that adds columns puts a table of its own rows in place of the core's:
/// <c>public override ITable&lt;OwnRow&gt; inApps { get; } = new Table&lt;OwnRow&gt;();</c>
/// </summary>
public interface ITable<out T> where T : class
{
    IReadOnlyCollection<string> Keys { get; }
    IReadOnlyCollection<T> Values { get; }
    T this[string id] { get; }
    bool ContainsKey(string id);
    T? GetValueOrDefault(string id);

    /// <summary>A row that is not of the table's own type leaves an empty entry.</summary>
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
