using System.Numerics;
using Pax.Engine;

namespace Torvane.Zones;

/// <summary>A place of a zone in the scene.</summary>
public class BaseSlotView : Component, ISlotView
{
    public bool hasAnimationAssociated;
    public string animationName = "defaultAnimation";

    /// <summary>People walk to this point and face as it does, not to the slot itself.</summary>
    public SceneObject? remotePoint;
    public BaseSlotView? slotDependency;

    public bool isRemote => remotePoint is not null;
    public virtual int Type => 0;
    public Vector3 Position => Object.Position;
    public Quaternion Rotation => Object.Rotation;
    public ISlotView? SlotDependency => slotDependency;
}
