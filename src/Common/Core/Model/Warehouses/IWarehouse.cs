namespace Torvane.Core.Game.Base.Warehouses;

/// <summary>
/// Objects of the data model by id, in the order of their registration. They refer to other objects by id. To "resolve" an object means to look
/// up those other objects, and to store them in it.
/// </summary>
public interface IWarehouse<T> : IEnumerable<T> where T : class
{
    /// <summary>
    /// Adds an object without looking up its references to other objects; <see cref="ResolvePending"/> does that later. Logs a warning and does
    /// nothing if the id is already registered.
    /// </summary>
    void Register(string id, T model);
    void Unregister(string id);
    void RegisterAndResolve(string id, T model);

    T? Find(string? id);
    IEnumerable<T> Find(Func<T, bool> filter);
    void Clear();

    /// <summary>
    /// Looks up the references of the object with this id, then those of all objects that still lack some. Returns whether this object has all its
    /// references now, or no object lacks any.
    /// </summary>
    bool ResolveReferences(string id);

    /// <summary>Looks up the objects to which this one refers by id, and stores them in it. Returns whether all were found.</summary>
    bool ResolveReferences(T model);

    /// <summary>Looks up the references of all objects anew, even those that were found before. Returns whether all were found.</summary>
    bool ResolveAllReferences();

    /// <summary>
    /// Looks up the references that are still missing, and tries a second time if some weren't found, since objects may refer to each other. Returns
    /// whether all were found.
    /// </summary>
    bool ResolvePending();

    /// <summary>Looks up the references that are still missing, once for each object. Returns whether all were found.</summary>
    bool ResolveFailed();
}
