namespace Pax.Engine;

public sealed partial class SceneObject
{
    /// <summary>The first component of a type on this object.</summary>
    public T? Get<T>() where T : class
    {
        for (var i = 0; i < _components.Count; i++)
            if (_components[i] is T found) return found;
        return null;
    }

    /// <summary>The nearest one on this object or above it.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>It is that object, or lies somewhere below it.</summary>
    public bool IsWithin(SceneObject around)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at == around) return true;
        return false;
    }

    /// <summary>The first one on this object or below it, parents before children.</summary>
    public T? GetBelow<T>(bool inactive = false) where T : class
    {
        if (!inactive && !IsActive) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in _children)
            if (child.GetBelow<T>(inactive) is { } found) return found;
        return null;
    }

    /// <summary>All on this object and below it: parents before children, siblings in order.</summary>
    public List<T> GetAllBelow<T>(bool inactive = false) where T : class
    {
        var found = new List<T>();
        Collect(found, inactive);
        return found;
    }

    /// <summary>A child by its path: "Root/pt_pet". Inactive objects count.</summary>
    public SceneObject? FindChild(string path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        foreach (var child in _children)
            if (child.Name == name && (slash < 0 ? child : child.FindChild(path[(slash + 1)..])) is { } found) return found;
        return null;
    }

    /// <summary>The first object of that name anywhere below, depth first. Inactive objects count.</summary>
    public SceneObject? FindBelow(string name)
    {
        foreach (var child in _children)
            if (child.Name == name) return child;
            else if (child.FindBelow(name) is { } found) return found;
        return null;
    }

    internal void Collect<T>(List<T> found, bool inactive) where T : class
    {
        if (!inactive && !IsActive) return;
        foreach (var component in _components)
            if (component is T match) found.Add(match);
        foreach (var child in _children) child.Collect(found, inactive);
    }

    internal SceneObject? FirstActive(Func<SceneObject, bool> fits)
    {
        if (!IsActive) return null;
        if (fits(this)) return this;
        foreach (var child in _children)
            if (child.FirstActive(fits) is { } found) return found;
        return null;
    }
}
