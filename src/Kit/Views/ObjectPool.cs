using System.Numerics;
using Pax.Engine;

namespace Torvane.Pools;

/// <summary>Copies of one template, whatever they carry. Those that nobody uses wait at their parent's place, switched off.</summary>
public sealed class ObjectPool : IDisposable
{
    private readonly string _prefab;
    private readonly SceneObject _pooledParent;
    private readonly List<(SceneObject Object, bool IsUsed)> _elements = [];

    /// <param name="initialElements">At least so many. What lies below the parent already belongs to them.</param>
    public ObjectPool(string prefab, SceneObject pooledParent, int initialElements = 0)
    {
        _prefab = prefab;
        _pooledParent = pooledParent;
        foreach (var thing in pooledParent.Children) Register(thing);
        while (_elements.Count < initialElements && Expand() is not null) { }
    }

    /// <summary>A freed object goes back to the parent; otherwise it waits where it was used last.</summary>
    public bool ReparentOnFree { get; init; } = true;
    public IEnumerable<SceneObject> Used => _elements.Where(element => element.IsUsed && element.Object.Exists()).Select(element => element.Object);

    /// <summary>None only when the template is missing.</summary>
    public SceneObject? Provide()
    {
        _elements.RemoveAll(element => !element.Object.Exists());
        var free = _elements.FindIndex(element => !element.IsUsed);
        if (free < 0)
        {
            if (Expand() is null) return null;
            free = _elements.Count - 1;
        }
        var thing = _elements[free].Object;
        _elements[free] = (thing, true);
        thing.ActiveSelf = true;
        return thing;
    }

    /// <summary>False when it is none of them.</summary>
    public bool Free(SceneObject thing)
    {
        var index = _elements.FindIndex(element => element.Object == thing);
        if (index < 0 || !thing.Exists()) return false;
        _elements[index] = (thing, false);
        thing.ActiveSelf = false;
        if (ReparentOnFree) Park(thing);
        return true;
    }

    public void FreeAll()
    {
        foreach (var thing in Used.ToList()) Free(thing);
    }

    /// <summary>From now on it belongs to the pool, and waits until it is needed.</summary>
    public void Register(SceneObject thing)
    {
        thing.ActiveSelf = false;
        Park(thing);
        _elements.Add((thing, false));
    }

    /// <summary>It ends, and leaves the pool. False when it is none of them.</summary>
    public bool Unregister(SceneObject thing)
    {
        if (_elements.RemoveAll(element => element.Object == thing) == 0) return false;
        thing.Destroy();
        return true;
    }

    /// <summary>It is usable again afterwards, and begins with nothing.</summary>
    public void Dispose()
    {
        foreach (var (thing, _) in _elements) thing.Destroy();
        _elements.Clear();
    }

    private SceneObject? Expand()
    {
        var copy = _pooledParent.World.Templates.Make(_prefab, _pooledParent);
        if (copy is not null) Register(copy);
        return copy;
    }

    private void Park(SceneObject thing)
    {
        if (thing.Parent != _pooledParent) thing.SetParent(_pooledParent);
        thing.LocalPosition = Vector3.Zero;
    }
}

/// <summary>The same for whoever works with one component of the copies.</summary>
public sealed class Pool<T>(ObjectPool objects) : IDisposable where T : Component
{
    public IEnumerable<T> Used => objects.Used.Select(thing => thing.Get<T>()).OfType<T>();

    public T? Provide() => objects.Provide()?.Get<T>();
    public bool Free(T thing) => objects.Free(thing.Object);
    public void FreeAll() => objects.FreeAll();
    public void Register(T thing) => objects.Register(thing.Object);
    public bool Unregister(T thing) => objects.Unregister(thing.Object);
    public void Dispose() => objects.Dispose();
}
