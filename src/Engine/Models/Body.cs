using System.Numerics;

namespace Pax.Engine;

/// <summary>
/// The joint that moves a part of a body. A pet uses the joint of each leg twice, for a foreleg and the opposite hind leg. The hands hold
/// what a person carries, which is hidden at other times.
/// </summary>
public enum Joint { Hips, Trunk, Head, LeftArm, RightArm, LeftLeg, RightLeg, Tail, Hands }

/// <summary>A part of a body. Its mesh turns about the pivot, which is also the origin of the mesh's coordinates.</summary>
public sealed record BodyPart(Joint Joint, Vector3 Pivot, Mesh Mesh);

/// <summary>The shape of a person or a pet, shared by all figures that look the same. It stands on the ground and faces −z.</summary>
/// <param name="Waist">The point about which the trunk bends.</param>
/// <param name="Height">Height in metres, also used to place signs above the head.</param>
/// <param name="Width">Diameter of the shadow on the ground, in metres.</param>
public sealed record Body(BodyPart[] Parts, Vector3 Waist, float Height, float Width, bool IsPet = false);
