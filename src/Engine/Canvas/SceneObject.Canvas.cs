using System.Runtime.InteropServices;

namespace Pax.Engine;

public sealed partial class SceneObject
{
    /// <summary>Its place on a canvas; none for what stands in the world.</summary>
    public Area? Area { get; internal set; }

    // Walked each time a canvas changes: spans need no enumerator object.
    internal ReadOnlySpan<SceneObject> ChildSpan => CollectionsMarshal.AsSpan(_children);
    internal ReadOnlySpan<Component> ComponentSpan => CollectionsMarshal.AsSpan(_components);

    /// <summary>Whether this comes before another when the open scenes are walked, parents before children.</summary>
    internal int CompareTreeOrder(SceneObject other)
    {
        var a = this;
        var b = other;
        var depth = Depth - other.Depth;
        for (var up = depth; up > 0; up--) a = a.Parent!;
        for (var up = depth; up < 0; up++) b = b.Parent!;
        if (a == b) return depth;
        while (a.Parent != b.Parent)
        {
            a = a.Parent!;
            b = b.Parent!;
        }
        return a.Parent is null ? World.Scenes.IndexOf(a) - World.Scenes.IndexOf(b) : a.SiblingIndex - b.SiblingIndex;
    }

    private int Depth
    {
        get
        {
            var depth = 0;
            for (var at = Parent; at is not null; at = at.Parent) depth++;
            return depth;
        }
    }
}
