using System.Numerics;

namespace Pax.Engine;

/// <summary>A named thing in the tree of a scene. Its components say what it does.</summary>
public sealed partial class SceneObject
{
    private readonly List<SceneObject> _children = [];
    private readonly List<Component> _components = [];
    private Services? _services;
    private CancellationTokenSource? _lifetime;
    private bool _activeSelf = true;

    internal SceneObject(World world, string name, SceneObject? parent)
    {
        World = world;
        Name = name;
        Parent = parent;
        Layer = parent?.Layer ?? "Default";
        parent?._children.Add(this);
        IsActive = parent?.IsActive ?? true;
    }

    public World World { get; }
    public string Name { get; set; }
    public string Tag { get; set; } = "";
    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => _children;
    public IReadOnlyList<Component> Components => _components;
    public bool IsDestroyed { get; private set; }

    /// <summary>The layer is taken over by children when they are made.</summary>
    public string Layer { get; set; }

    /// <summary>Its own switch. <see cref="IsActive"/> also asks the objects above it.</summary>
    public bool ActiveSelf
    {
        get => _activeSelf;
        set { _activeSelf = value; UpdateActive(); }
    }

    public bool IsActive { get; private set; }

    /// <summary>Ends when the object is destroyed: give it to awaits that belong to it.</summary>
    public CancellationToken Lifetime => (_lifetime ??= NewLifetime()).Token;

    /// <summary>What fills the components made on it or below it; inherited from above.</summary>
    public Services? Services
    {
        get => _services ?? Parent?.Services;
        set => _services = value;
    }

    public int SiblingIndex
    {
        get => Parent?._children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is null || IsDestroyed) return;
            Parent._children.Remove(this);
            Parent._children.Insert(Math.Clamp(value, 0, Parent._children.Count), this);
            Parent.ChildrenChanged();
        }
    }

    /// <summary>An empty object below this one.</summary>
    public SceneObject AddChild(string name)
    {
        if (IsDestroyed) throw new InvalidOperationException($"{Path} is destroyed and can't get the child {name}");
        var child = new SceneObject(World, name, this);
        ChildrenChanged();
        return child;
    }

    /// <summary>An empty object below this one, at a place and turned left by so many degrees.</summary>
    public SceneObject AddChild(string name, Vector3 place, float turn = 0)
    {
        var child = AddChild(name);
        child.LocalPosition = place;
        child.Turn(turn);
        return child;
    }

    public T Add<T>() where T : Component, new() => Add(new T());

    public T Add<T>(Action<T> prepare) where T : Component, new()
    {
        var component = new T();
        prepare(component);
        return Add(component);
    }

    public T Add<T>(T component) where T : Component
    {
        if (IsDestroyed) throw new InvalidOperationException($"{Path} is destroyed and can't get a component");
        component.Object = this;
        _components.Add(component);
        Services?.Fill(component);
        component.Create();
        return component;
    }

    public void SetParent(SceneObject parent, bool keepWorldPose = true)
    {
        if (IsDestroyed || parent.IsDestroyed)
            throw new InvalidOperationException($"{Path} can't go below {parent.Path}: one of them is destroyed");
        for (var above = parent; above is not null; above = above.Parent)
            if (above == this) throw new InvalidOperationException($"{Path} can't go below itself");
        var position = Position;
        var rotation = Rotation;
        var scale = Scale;
        Parent?._children.Remove(this);
        Parent?.ChildrenChanged();
        Parent = parent;
        parent._children.Add(this);
        parent.ChildrenChanged();
        PoseChanged();
        if (keepWorldPose)
        {
            Position = position;
            Rotation = rotation;
            Scale = scale;
        }
        UpdateActive();
    }

    /// <summary>Takes it out of its scene at once, with everything below it.</summary>
    public void Destroy()
    {
        if (IsDestroyed) return;
        IsDestroyed = true;
        if (Parent is null) World.Scenes.Forget(this); else Parent._children.Remove(this);
        while (_children.Count > 0) _children[^1].Destroy();
        for (var i = _components.Count - 1; i >= 0; i--) _components[i].Destroy();
        World.Routines.StopAll(this);
        World.Tweens.Kill(this);
        IsActive = false;
        Parent?.ChildrenChanged();
        try { _lifetime?.Cancel(); }
        catch (AggregateException exception) { World.Log.Error(exception, $"The end of {Path}"); }
    }

    /// <summary>Names from the top to here, for messages: "City/RECEPTION/Chair".</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    public override string ToString() => Name;

    private CancellationTokenSource NewLifetime()
    {
        var lifetime = new CancellationTokenSource();
        if (IsDestroyed) lifetime.Cancel();
        return lifetime;
    }

    private void UpdateActive()
    {
        var active = _activeSelf && !IsDestroyed && (Parent?.IsActive ?? true);
        if (active == IsActive) return;
        IsActive = active;
        for (var i = 0; i < _components.Count; i++) _components[i].UpdateLive();
        // A child may go as it is switched off.
        foreach (var child in new LiveList<SceneObject>.Walk(_children)) child.UpdateActive();
        Parent?.ChildrenChanged();
    }

    private void ChildrenChanged()
    {
        World.Painter.TreeChanged();
        Area?.LayoutChanged();
    }
}
