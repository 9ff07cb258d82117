using Pax.Engine;

namespace Torvane.Core.Game.Utils;

/// <summary>Dragging over this object rotates <see cref="Target"/> about its vertical axis, one degree per pixel.</summary>
public sealed class RotateTargetByTouch : Component, IDrag
{
    public SceneObject? Target { get; set; }

    public void OnDrag(PointerEvent e) => Target?.Turn(e.Delta.X);
}
