using System.Numerics;
using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Walk;

/// <summary>
/// A straight line or a curve that a unit walks, with start time and duration. The unit's position depends only on the segment and the clock.
/// </summary>
[JsonObject(MemberSerialization.Fields)]
public struct UnitWalkSegment
{
    public bool inUse;

    /// <summary>Whether the segment is a curve, bent towards <see cref="curvePivotPoint"/>, and not a straight line.</summary>
    public bool isCurve;

    /// <summary>Time of the <see cref="UnitWalkSystem"/> at which the unit begins this segment, in seconds.</summary>
    public double StartTime;

    /// <summary>Seconds that the unit needs for this segment.</summary>
    public double MaxTimeToReachEnd;
    public Vector3 Start;
    public Vector3 End;
    public Vector3 curvePivotPoint;

    public readonly double EndTime => StartTime + MaxTimeToReachEnd;
    public readonly Vector3 Displacement => End - Start;
    public readonly Vector3 Direction => Displacement.Unit();

    /// <summary>Sets the start time in seconds, and the duration at this speed in metres per second. At speed 0 the segment never ends.</summary>
    public void SetTime(double start, float speed)
    {
        StartTime = start;
        MaxTimeToReachEnd = Displacement.Length() / speed;
    }

    /// <summary>Returns the unit's position at this time. On a curve, <paramref name="forward"/> is the walking direction; else it is zero.</summary>
    public readonly Vector3 GetPositionAt(double time, out Vector3 forward)
    {
        forward = Vector3.Zero;
        if (time < StartTime || !(MaxTimeToReachEnd > 0)) return Start; // It is NaN if both length and speed are 0.
        if (time > EndTime) return End;
        var t = (float)(time - StartTime) / (float)MaxTimeToReachEnd;
        if (!isCurve) return Start + Displacement * t;

        // A quadratic Bézier curve, and its derivative as the direction.
        forward = 2 * (1 - t) * (curvePivotPoint - Start) + 2 * t * (End - curvePivotPoint);
        return Start * (1 - t) * (1 - t) + curvePivotPoint * 2 * t * (1 - t) + End * t * t;
    }
}
