using Pax.Engine;

namespace Torvane.Core.Game.Utils;

/// <summary>
/// Rotates <see cref="Target"/> about its vertical axis when the player drags over this object, by one degree per pixel. The near side follows the
/// pointer.
/// </summary>
public sealed class RotateTargetByTouch : Component, IDrag
{
    public SceneObject? Target { get; set; }

    public void OnDrag(PointerEvent e) => Target?.Turn(e.Delta.X);
}
