using System.Numerics;

namespace Pax.Engine;

/// <summary>Turns what the hand does into events for whatever lies under it, and into gestures over the world.</summary>
public sealed class Pointer(World world)
{
    public IClickFilter? Filter { get; set; }

    /// <summary>A press and release without a drag, anywhere.</summary>
    public event Action<Vector2>? Tapped;
    public event Action<Swipe>? Swiped;

    /// <summary>Change of the distance between two fingers in pixels; then once more, true, at its end.</summary>
    public event Action<float, bool>? Pinched;

    /// <summary>The world ignores a tap that meets the interface.</summary>
    public bool IsOverInterface => ElementsAt(world.Input.Position).Count > 0;

    /// <summary>Everything on the interface under a point, topmost first.</summary>
    public IReadOnlyList<SceneObject> ElementsAt(Vector2 pixel) => [];

    internal void Run()
    {
        _ = (Tapped, Swiped, Pinched);
    }
}
