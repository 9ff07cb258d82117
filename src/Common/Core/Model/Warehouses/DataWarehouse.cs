using System.Collections;
using Pax.Engine;
using Torvane.Core.Game.Base.Warehouses;
using Torvane.Core.Game.Utils;

namespace Torvane.Core;

/// <summary>Objects of the data model by id. If they refer to other objects, a derived class overrides <see cref="ResolveReferences(T)"/>.</summary>
public class DataWarehouse<T>(World world) : IWarehouse<T> where T : class
{
    private readonly OrderedDictionary<string, T> _dictionary = [];

    /// <summary>Registered objects whose references to others haven't been looked up or found yet.</summary>
    protected LinkedQueue<T> FailedElements { get; } = new();

    public void Register(string id, T model)
    {
        if (_dictionary.TryAdd(id, model)) FailedElements.Enqueue(model);
        else world.Log.Warning($"#Warehouse# Model element with id {id} is already in warehouse {this}");
    }

    public void Unregister(string id)
    {
        if (_dictionary.Remove(id, out var model)) FailedElements.Remove(model);
        else world.Log.Warning($"#Warehouse# Model elemen with id {id} is not registered in the warehouse {this}");
    }

    public void RegisterAndResolve(string id, T model)
    {
        Register(id, model);
        ResolveReferences(id);
    }

    public T? Find(string? id) => id is null ? null : _dictionary.GetValueOrDefault(id);

    public IEnumerable<T> Find(Func<T, bool> filter) => _dictionary.Values.Where(filter);

    public void Clear()
    {
        _dictionary.Clear();
        FailedElements.Clear();
    }

    public bool ResolveReferences(string id)
    {
        var isResolved = false;
        if (Find(id) is { } model && ResolveReferences(model))
        {
            FailedElements.Remove(model);
            isResolved = true;
        }
        var areAllResolved = ResolveFailed();
        return areAllResolved || isResolved;
    }

    public virtual bool ResolveReferences(T model) => true;

    public bool ResolveAllReferences()
    {
        FailedElements.Clear();
        foreach (var model in _dictionary.Values)
            if (!ResolveReferences(model)) FailedElements.Enqueue(model);
        return FailedElements.Count == 0 || ResolveFailed();
    }

    public bool ResolvePending() => ResolveFailed() || ResolveFailed();

    public bool ResolveFailed()
    {
        for (var left = FailedElements.Count; left > 0; left--)
        {
            var model = FailedElements.Dequeue();
            if (!ResolveReferences(model)) FailedElements.Enqueue(model);
        }
        return FailedElements.Count == 0;
    }

    public override string ToString() => GetType().Name;

    public IEnumerator<T> GetEnumerator() => _dictionary.Values.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
