using System.Numerics;

namespace Pax.Gallery;

/// <summary>
/// Finds surfaces that flicker because two of different colours lie in the same plane, so that the renderer draws sometimes one and sometimes
/// the other. A distance of one millimetre prevents that.
/// </summary>
internal static class TornSurfaces
{
    /// <summary>Metres between two planes from which on their surfaces don't flicker.</summary>
    private const float SafeDistance = 0.0006f;

    /// <summary>Width in metres below which players don't notice that a piece flickers.</summary>
    private const float NoticedWidth = 0.03f;

    /// <summary>The middle of each flickering piece, as text, and a message that says which things to move.</summary>
    public static IEnumerable<(string Place, string Fault)> Find(CitySurfaces city)
    {
        foreach (var cell in city.Cells)
        {
            cell.Sort();
            for (var i = 0; i < cell.Count; i++)
                for (var next = i + 1; next < cell.Count && cell[next].Height - cell[i].Height <= SafeDistance; next++)
                {
                    var one = city.Triangles[cell[i].Triangle];
                    var other = city.Triangles[cell[next].Triangle];
                    if (one.Color == other.Color || Vector3.Dot(one.Facing, other.Facing) < 0.9999f) continue;
                    var shared = FindSharedPiece(one, other);
                    if (shared.Count < 3 || WidthOf(shared, one.Facing) < NoticedWidth || !IsSeen(shared, city)) continue;
                    var middle = shared.Aggregate(Vector3.Add) / shared.Count;
                    var names = new[] { one.Thing, other.Thing }.Select(CitySurfaces.NameOf).Distinct().Order();
                    yield return (FormattableString.Invariant($"x {middle.X:0.0}, y {middle.Y:0.00}, z {middle.Z:0.0}"),
                        $"Two surfaces of {string.Join(" and ", names)} lie in one plane and flicker: move one of them by 1 mm");
                }
        }
    }

    /// <summary>The corners of the piece that both triangles cover.</summary>
    private static List<Vector3> FindSharedPiece(in Triangle one, in Triangle other)
    {
        List<Vector3> piece = [one.A, one.B, one.C];
        foreach (var (from, to) in (ReadOnlySpan<(Vector3, Vector3)>)[(other.A, other.B), (other.B, other.C), (other.C, other.A)])
            piece = CutOff(piece, from, Vector3.Cross(other.Facing, to - from));
        return piece;
    }

    /// <summary>Cuts a shape along an edge, and returns the corners of the part that lies inwards.</summary>
    private static List<Vector3> CutOff(List<Vector3> shape, Vector3 edge, Vector3 inwards)
    {
        var remaining = new List<Vector3>();
        for (var i = 0; i < shape.Count; i++)
        {
            var corner = shape[i];
            var nextCorner = shape[(i + 1) % shape.Count];
            var distance = Vector3.Dot(corner - edge, inwards);
            var nextDistance = Vector3.Dot(nextCorner - edge, inwards);
            var crossesEdge = distance >= 0 != nextDistance >= 0;
            if (distance >= 0) remaining.Add(corner);
            if (crossesEdge) remaining.Add(Vector3.Lerp(corner, nextCorner, distance / (distance - nextDistance)));
        }
        return remaining;
    }

    /// <summary>The smallest distance between two parallel lines that have the shape between them, one of them along an edge.</summary>
    private static float WidthOf(List<Vector3> shape, Vector3 facing)
    {
        var narrowest = shape.Max(corner => Vector3.Distance(corner, shape[0]));
        for (var i = 0; i < shape.Count; i++)
        {
            var from = shape[i];
            var along = shape[(i + 1) % shape.Count] - shape[i];
            if (along.LengthSquared() < 1e-8f) continue;
            var inwards = Vector3.Normalize(Vector3.Cross(facing, along));
            narrowest = Math.Min(narrowest, shape.Max(corner => Vector3.Dot(corner - from, inwards)));
        }
        return narrowest;
    }

    /// <summary>Whether nothing covers the middle of the shape, or a point near one of its corners.</summary>
    private static bool IsSeen(List<Vector3> shape, CitySurfaces city)
    {
        var middle = shape.Aggregate(Vector3.Add) / shape.Count;
        return shape.Select(corner => Vector3.Lerp(middle, corner, 0.8f)).Prepend(middle).Any(point => !city.IsCovered(point));
    }
}
