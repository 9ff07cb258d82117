using System.Numerics;
using Newtonsoft.Json;
using Pax.Engine;

namespace Torvane.Walk;

/// <summary>
/// A piece of a walk: a line or a curve, and when it is walked. Where a walker is follows from it and the clock alone.
/// </summary>
[JsonObject(MemberSerialization.Fields)]
public struct UnitWalkSegment
{
    public bool inUse;

    /// <summary>Bent towards <see cref="curvePivotPoint"/>.</summary>
    public bool isCurve;
    public double StartTime;
    public double MaxTimeToReachEnd;
    public Vector3 Start;
    public Vector3 End;
    public Vector3 curvePivotPoint;

    public readonly double EndTime => StartTime + MaxTimeToReachEnd;
    public readonly Vector3 Displacement => End - Start;
    public readonly Vector3 Direction => Displacement.Unit();

    /// <summary>Sets when it is walked. Whoever has no speed never gets to its end.</summary>
    public void SetTime(double start, float speed) => (StartTime, MaxTimeToReachEnd) = (start, Displacement.Length() / speed);

    /// <summary>Only a curve also says where the walker looks.</summary>
    public readonly Vector3 GetPositionAt(double time, out Vector3 forward)
    {
        forward = Vector3.Zero;
        if (time < StartTime || !(MaxTimeToReachEnd > 0)) return Start;
        if (time > EndTime) return End;
        var t = (float)(time - StartTime) / (float)MaxTimeToReachEnd;
        if (!isCurve) return Start + Displacement * t;
        forward = 2 * (1 - t) * (curvePivotPoint - Start) + 2 * t * (End - curvePivotPoint);
        return Start * (1 - t) * (1 - t) + curvePivotPoint * 2 * t * (1 - t) + End * t * t;
    }
}
