using System.Runtime.InteropServices;

namespace Pax.Engine;

public sealed partial class SceneObject
{
    /// <summary>The object's rectangle on a canvas, or null. On a canvas, an active object without one gets it at the next layout.</summary>
    public Area? Area { get; internal set; }

    // Spans, since canvases go through all their objects in many frames, and enumerating a span allocates nothing.
    internal ReadOnlySpan<SceneObject> ChildSpan => CollectionsMarshal.AsSpan(_children);
    internal ReadOnlySpan<Component> ComponentSpan => CollectionsMarshal.AsSpan(_components);

    /// <summary>
    /// Compares positions in the scene tree, for sorting: negative if this object comes before the other one. Parents come before their children,
    /// and siblings are in order.
    /// </summary>
    internal int CompareTreeOrder(SceneObject other)
    {
        var a = this;
        var b = other;
        // Goes up from the deeper object until both are equally deep. If they are the same then, one object contains the other.
        var difference = Depth - other.Depth;
        for (var steps = difference; steps > 0; steps--) a = a.Parent!;
        for (var steps = difference; steps < 0; steps++) b = b.Parent!;
        if (a == b) return difference;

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
