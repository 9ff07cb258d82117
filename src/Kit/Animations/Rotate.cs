using System.Numerics;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>Spins its object, each turn about the object's own axes.</summary>
public sealed class Rotate : Component, IFrame
{
    /// <summary>Degrees a second.</summary>
    public float RotationSpeed { get; init; }
    public Vector3 Axis { get; init; }

    public void OnFrame(float seconds)
    {
        var turn = Axis * float.DegreesToRadians(RotationSpeed * seconds);
        Object.LocalRotation *= Quaternion.CreateFromYawPitchRoll(turn.Y, turn.X, turn.Z);
    }
}
