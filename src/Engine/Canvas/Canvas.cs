using System.Numerics;

namespace Pax.Engine;

/// <summary>Where a tree of areas is shown: over the window, or at a point of the world.</summary>
public sealed class Canvas : Component
{
    /// <summary>Units of a window that is this large, or larger by a whole factor.</summary>
    public Vector2 ReferenceSize { get; set; } = new(540, 960);

    /// <summary>0 follows the width, 1 the height.</summary>
    public float Match { get; set; }

    /// <summary>It stands in the city, at its object's place, turned like the camera or like the object.</summary>
    public bool IsInWorld { get; set; }
    public bool FacesCamera { get; set; } = true;

    /// <summary>Canvases with a higher order lie above. One below another inherits its order unless it has its own.</summary>
    public int Order { get; set; }
    public bool HasOwnOrder { get; set; }

    /// <summary>Lays out every canvas that changed.</summary>
    internal static void LayOutAll(World world) { }
}
