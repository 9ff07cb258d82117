using Pax.Engine;

namespace Torvane.Pools;

/// <summary>Things that are used again and again. This game only asks for the class below.</summary>
public interface IPool<T> : IDisposable
{
    /// <summary>None only when the template is missing.</summary>
    T? Spawn();
    void Despawn(T thing);
}

/// <summary>
/// Copies of one template that are used again and again. They wait below the container, switched off. What already stands
/// there belongs to it too.
/// </summary>
public sealed class InternalPool<T> : IPool<T> where T : Component
{
    private readonly string _template;
    private readonly SceneObject _container;
    private readonly List<Entry> _entries = [];

    private sealed class Entry(T thing)
    {
        public T Thing => thing;
        public bool IsUsed { get; set; }
    }

    public InternalPool(string template, SceneObject container, int initialSize)
    {
        _template = template;
        _container = container;
        foreach (var thing in container.GetAllBelow<T>(inactive: true)) Register(thing);
        while (_entries.Count < initialSize && Grow() is not null) { }
    }

    public int Size => _entries.Count;

    public T? Spawn()
    {
        _entries.RemoveAll(entry => !entry.Thing.Exists());
        if ((_entries.Find(entry => !entry.IsUsed) ?? Grow()) is not { } free) return null;
        free.IsUsed = true;
        free.Thing.Object.ActiveSelf = true;
        return free.Thing;
    }

    public void Despawn(T thing)
    {
        if (!thing.Exists() || _entries.Find(entry => entry.Thing == thing) is not { } used) return;
        used.IsUsed = false;
        thing.Object.SetParent(_container);
        thing.Object.ActiveSelf = false;
    }

    public void Dispose()
    {
        foreach (var entry in _entries) entry.Thing.Object.Destroy();
        _entries.Clear();
    }

    private Entry? Grow()
    {
        var copy = _container.World.Templates.Make(_template, _container);
        if (copy?.GetBelow<T>(inactive: true) is { } thing) return Register(thing);
        if (copy is null) return null;
        _container.World.Log.Error($"The template {_template} has no {typeof(T).Name}");
        copy.Destroy();
        return null;
    }

    private Entry Register(T thing)
    {
        thing.Object.ActiveSelf = false;
        var entry = new Entry(thing);
        _entries.Add(entry);
        return entry;
    }
}
