namespace Pax.Engine;

public sealed partial class SceneObject
{
    public T? Get<T>() where T : class
    {
        for (var i = 0; i < _components.Count; i++)
            if (_components[i] is T found) return found;
        return null;
    }

    /// <summary>The component of this type on this object, or else on the nearest object above that has one. Null if none has.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>Whether this object is the given one, or lies below it at any depth.</summary>
    public bool IsWithin(SceneObject around)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at == around) return true;
        return false;
    }

    /// <summary>The first component of this type on this object or below it, depth first. Null if there is none.</summary>
    public T? GetBelow<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActive) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in _children)
            if (child.GetBelow<T>(includeInactive) is { } found) return found;
        return null;
    }

    /// <summary>All components of this type on this object and below it, depth first.</summary>
    public List<T> GetAllBelow<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        Collect(found, includeInactive);
        return found;
    }

    /// <summary>The object at a path below this one, such as "Root/pt_pet". Null if there is none. Inactive objects count, too.</summary>
    public SceneObject? FindChild(string path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        foreach (var child in _children)
        {
            if (child.Name != name) continue;
            var found = slash < 0 ? child : child.FindChild(path[(slash + 1)..]);
            if (found is not null) return found;
        }
        return null;
    }

    /// <summary>
    /// The first object with this name at any depth below this one, depth first. Null if there is none. Inactive objects count, too.
    /// </summary>
    public SceneObject? FindBelow(string name)
    {
        foreach (var child in _children)
        {
            if (child.Name == name) return child;
            if (child.FindBelow(name) is { } found) return found;
        }
        return null;
    }

    internal void Collect<T>(List<T> found, bool includeInactive) where T : class
    {
        if (!includeInactive && !IsActive) return;
        foreach (var component in _components)
            if (component is T match) found.Add(match);
        foreach (var child in _children) child.Collect(found, includeInactive);
    }

    internal SceneObject? FindActive(Func<SceneObject, bool> condition)
    {
        if (!IsActive) return null;
        if (condition(this)) return this;
        foreach (var child in _children)
            if (child.FindActive(condition) is { } found) return found;
        return null;
    }
}
