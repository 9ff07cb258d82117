using System.Numerics;
using Pax.Engine;

namespace Torvane.Walk;

public sealed partial class UnitWalkController
{
    /// <summary>Degrees; a smaller turn needs no curve.</summary>
    private const double MIN_ANGLE_FOR_CURVE = 5;

    /// <summary>Metres before and after a corner.</summary>
    private const float CURVE_DISTANCE = 1.4f;

    /// <summary>
    /// A line from point to point, or with curves a bow round each corner. Whoever got no place in the walk system stays where
    /// it is, and its walk is over in the next step.
    /// </summary>
    private void ResolvePath(List<Vector3> points)
    {
        if (points.Count < 2 || JobHandle == NO_JOB_HANDLE) return;
        VisualUnit.Position = points[0];
        var at = points[0];
        for (var i = 1; i < points.Count; i++)
        {
            var corner = points[i];
            if (useCurves && i + 1 < points.Count && NeedsCurve(corner - at, points[i + 1] - corner))
            {
                var bow = new UnitWalkSegment
                {
                    inUse = true,
                    isCurve = true,
                    Start = corner - (corner - at).Unit() * CURVE_DISTANCE,
                    curvePivotPoint = corner,
                    End = corner + (points[i + 1] - corner).Unit() * CURVE_DISTANCE,
                };
                Add(at, bow.Start);
                _model.Add(bow);
                at = bow.End;
                continue;
            }
            Add(at, corner);
            at = corner;
        }
        SetTimes(_model.Rest);
        if (_pointFromName != "") _unitWalkSystem.Cache.AddToCache(_pointFromName, _pointToName, _model);

        void Add(Vector3 from, Vector3 to) => _model.Add(new UnitWalkSegment { inUse = true, Start = from, End = to });
    }

    private static bool NeedsCurve(Vector3 before, Vector3 after) =>
        double.RadiansToDegrees(before.RadiansTo(after)) > MIN_ANGLE_FOR_CURVE;
}
