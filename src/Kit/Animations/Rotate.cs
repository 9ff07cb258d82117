using System.Numerics;
using Pax.Engine;

namespace Torvane.Core;

/// <summary>Rotates its object all the time, about an axis of the object itself.</summary>
public sealed class Rotate : Component, IFrame
{
    /// <summary>Speed in degrees per second, for an <see cref="Axis"/> of length 1.</summary>
    public float RotationSpeed { get; init; }
    public Vector3 Axis { get; init; }

    public void OnFrame(float seconds)
    {
        var turn = Axis * float.DegreesToRadians(RotationSpeed * seconds);
        Object.Turn(Quaternion.CreateFromYawPitchRoll(turn.Y, turn.X, turn.Z));
    }
}
