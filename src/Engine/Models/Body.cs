using System.Numerics;

namespace Pax.Engine;

/// <summary>What a part of a body turns with. Arms, legs and head hang on the trunk or the hips; a pet has two pairs of legs.</summary>
public enum Joint { Hips, Trunk, Head, LeftArm, RightArm, LeftLeg, RightLeg, Tail, Hands }

/// <summary>A mesh that turns about a point of the body; the mesh is measured from that point.</summary>
public sealed record BodyPart(Joint Joint, Vector3 Pivot, Mesh Mesh);

/// <summary>The parts that all copies of a figure share. It stands on the ground and looks along −z.</summary>
/// <param name="Waist">The point about which the trunk bends.</param>
/// <param name="Height">For what floats above its head.</param>
/// <param name="Width">Of the soft shadow at its feet.</param>
public sealed record Body(BodyPart[] Parts, Vector3 Waist, float Height, float Width, bool IsPet = false);
