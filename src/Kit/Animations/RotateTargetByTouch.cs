using Pax.Engine;

namespace Torvane.Core.Game.Utils;

/// <summary>Dragging here turns another object about its up axis, one degree a pixel: its near side goes with the hand.</summary>
public sealed class RotateTargetByTouch : Component, IDrag
{
    public SceneObject? Target { get; set; }

    public void OnDrag(PointerEvent e) => Target?.Turn(e.Delta.X);
}
