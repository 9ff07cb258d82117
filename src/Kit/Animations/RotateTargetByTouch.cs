using Pax.Engine;

namespace Torvane.Core.Game.Utils;

/// <summary>
/// Rotates <see cref="Target"/> about its vertical axis while the player drags over this object: one degree for each pixel to the side.
/// </summary>
public sealed class RotateTargetByTouch : Component, IDrag
{
    public SceneObject? Target { get; set; }

    public void OnDrag(PointerEvent e) => Target?.Turn(e.Delta.X);
}
