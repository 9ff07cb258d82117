using System.Numerics;

namespace Pax.Engine;

public static class Directions
{
    /// <summary>The same direction with length 1. A vector of about length 0 gives zero.</summary>
    public static Vector3 Unit(this Vector3 vector)
    {
        const float Shortest = 0.00001f;
        var length = vector.Length();
        return length > Shortest ? vector / length : Vector3.Zero;
    }

    /// <summary>Angle between two directions in radians. 0 if one of them has length 0.</summary>
    public static double RadiansTo(this Vector3 from, Vector3 to)
    {
        var lengths = Math.Sqrt((double)from.LengthSquared() * to.LengthSquared());
        return lengths < 1e-15 ? 0 : Math.Acos(Math.Clamp(Vector3.Dot(from, to) / lengths, -1, 1));
    }

    /// <summary>
    /// The rotation that makes an object face this direction, as upright as possible. Straight up and straight down give no rotation.
    /// </summary>
    public static Quaternion Facing(Vector3 forward)
    {
        var back = -forward.Unit();
        var right = Vector3.Cross(Vector3.UnitY, back).Unit();
        if (right == Vector3.Zero) return Quaternion.Identity;
        var up = Vector3.Cross(back, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, back.X, back.Y, back.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>Angle between two rotations in degrees. 0 if they are nearly equal.</summary>
    public static float DegreesTo(this Quaternion from, Quaternion to)
    {
        const float NearlyEqual = 0.999999f;
        var dot = Math.Min(Math.Abs(Quaternion.Dot(from, to)), 1);
        return dot > NearlyEqual ? 0 : float.RadiansToDegrees(2 * MathF.Acos(dot));
    }
}
