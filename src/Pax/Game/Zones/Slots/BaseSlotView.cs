using System.Numerics;
using Pax.Engine;

namespace Torvane.Zones;

/// <summary>The scene object of a slot, a place in a zone where one person stands, sits or works.</summary>
public class BaseSlotView : Component, ISlotView
{
    public bool hasAnimationAssociated;
    public string animationName = "defaultAnimation";

    /// <summary>If set, people walk to this point instead of the slot, and turn to its direction. Always null in this game.</summary>
    public SceneObject? remotePoint;
    public BaseSlotView? slotDependency;

    public bool isRemote => remotePoint is not null;
    public virtual int Type => 0;
    public Vector3 Position => Object.Position;
    public Quaternion Rotation => Object.Rotation;
    public ISlotView? SlotDependency => slotDependency;
}
