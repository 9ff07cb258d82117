namespace Torvane.Core.Game.Base.Warehouses;

/// <summary>
/// Objects of the data model by id, in the order of their registration. The objects refer to others by id. "Resolving" looks those up and
/// stores them in the object that refers to them. Objects whose references can't be found yet are pending.
/// </summary>
public interface IWarehouse<T> : IEnumerable<T> where T : class
{
    /// <summary>Adds an object as pending. Logs a warning and does nothing if the id is already registered.</summary>
    void Register(string id, T model);
    void Unregister(string id);
    void RegisterAndResolve(string id, T model);

    T? Find(string? id);
    IEnumerable<T> Find(Func<T, bool> filter);
    void Clear();

    /// <summary>Resolves the object with this id, then all pending ones. Returns whether this object is resolved or none is pending.</summary>
    bool ResolveReferences(string id);

    /// <summary>Resolves only this object. Returns whether all its references were found.</summary>
    bool ResolveReferences(T model);

    /// <summary>Resolves all objects anew, also those that were resolved before. Returns whether none is pending.</summary>
    bool ResolveAllReferences();

    /// <summary>
    /// Resolves the pending objects, and tries a second time if some are left, since they may refer to each other. Returns whether none is
    /// pending.
    /// </summary>
    bool ResolvePending();

    /// <summary>Tries once to resolve each pending object. Returns whether none is pending.</summary>
    bool ResolveFailed();
}
