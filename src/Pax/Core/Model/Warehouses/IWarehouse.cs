namespace Torvane.Core.Game.Base.Warehouses;

/// <summary>
/// Model elements by id, in the order in which they came. Elements name each other by id too; the warehouse puts the objects
/// in place of the names as soon as they are there.
/// </summary>
public interface IWarehouse<T> : IEnumerable<T> where T : class
{
    void Register(string id, T model);
    void Unregister(string id);
    void RegisterAndResolve(string id, T model);

    T? Find(string? id);
    IEnumerable<T> Find(Func<T, bool> filter);
    void Clear();

    /// <summary>Resolves one element, then tries all pending ones once.</summary>
    bool ResolveReferences(string id);

    /// <summary>Resolves this element alone; true when it lacks nothing.</summary>
    bool ResolveReferences(T model);

    bool ResolveAllReferences();

    /// <summary>Tries the pending elements, twice if need be; true when none is left.</summary>
    bool ResolvePending();

    /// <summary>Tries the pending elements once; true when none is left.</summary>
    bool ResolveFailed();
}
