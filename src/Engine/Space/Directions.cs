using System.Numerics;

namespace Pax.Engine;

public static class Directions
{
    /// <summary>The same direction with length 1; too short to have one, it is zero.</summary>
    public static Vector3 Unit(this Vector3 vector) =>
        vector.Length() is var length and > 0.00001f ? vector / length : Vector3.Zero;

    /// <summary>The angle between two directions, in radians; 0 when one of them has no length.</summary>
    public static double RadiansTo(this Vector3 from, Vector3 to)
    {
        var lengths = Math.Sqrt((double)from.LengthSquared() * to.LengthSquared());
        return lengths < 1e-15 ? 0 : Math.Acos(Math.Clamp(Vector3.Dot(from, to) / lengths, -1, 1));
    }

    /// <summary>The rotation of an object whose forward points there, upright as far as possible.</summary>
    public static Quaternion Facing(Vector3 forward)
    {
        var back = -forward.Unit();
        var right = Vector3.Cross(Vector3.UnitY, back).Unit();
        if (right == Vector3.Zero) return Quaternion.Identity;
        var up = Vector3.Cross(back, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, back.X, back.Y, back.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>Degrees from one rotation to another; 0 when they are as good as the same.</summary>
    public static float DegreesTo(this Quaternion from, Quaternion to)
    {
        var dot = Math.Min(Math.Abs(Quaternion.Dot(from, to)), 1);
        return dot > 0.999999f ? 0 : float.RadiansToDegrees(2 * MathF.Acos(dot));
    }
}
