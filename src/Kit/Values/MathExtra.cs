using System.Numerics;
using Pax.Engine;

namespace Torvane;

/// <summary>Geometry of a scene seen through a camera, and a few numbers. y is up.</summary>
public static class MathExtra
{
    /// <summary>Points at stake in one game.</summary>
    public const int eloEnJuego = 20;

    private const float Gravity = -9.81f;

    /// <summary>Where the ray reaches the height that the plane gives; the ray must not be level.</summary>
    public static Vector3 GetPointInPlane(Ray ray, Plane plane) =>
        ray.Origin - ray.Direction * ((ray.Origin.Y - plane.Normal.Y * plane.D) / ray.Direction.Y);

    public static Vector3 GetPointInPlane(Camera camera, Vector2 point, Plane plane) =>
        GetPointInPlane(camera.ScreenRay(point), plane);

    /// <summary>Degrees from the camera's right, below 0 for what points down.</summary>
    public static float Angle2D(Vector3 direction, Camera camera)
    {
        var angle = float.RadiansToDegrees((float)direction.RadiansTo(camera.Object.Right));
        return direction.Y < 0 ? -angle : angle;
    }

    public static float Angle2D(Vector3 from, Vector3 to, Camera camera) => Angle2D(to - from, camera);

    /// <summary>The point that one camera shows at the same place of the screen as the other shows this one.</summary>
    public static Vector3 _CameraPos2Camera(Camera cameraFrom, Vector3 pos, Camera cameraTo) =>
        cameraTo.ScreenRay(cameraFrom.WorldToScreen(pos).AsVector2()).Origin;

    /// <summary>On the way from start to end, lifted by up to the height in the middle.</summary>
    public static Vector3 Parabola(Vector3 start, Vector3 end, float height, float time) =>
        start + (end - start) * time + Vector3.UnitY * (4 * height * (time - time * time));

    /// <summary>As a parabola a quarter as high.</summary>
    public static Vector3 SemiParabola(Vector3 start, Vector3 end, float height, float time) =>
        Parabola(start, end, height / 4, time);

    /// <summary>The launch angle in degrees; 0 when that speed never gets there.</summary>
    public static float BallisticPath(Vector3 start, Vector3 end, float speed, Log log)
    {
        var away = new Vector2(end.X - start.X, end.Z - start.Z).Length();
        var square = speed * speed;
        var rest = square * square - Gravity * (Gravity * away * away + 2 * (end.Y - start.Y) * square);
        if (rest >= 0) return float.RadiansToDegrees(MathF.Atan((square + MathF.Sqrt(rest)) / (away * Gravity)));
        log.Info("No Solution");
        return 0;
    }

    public static float GetTimeLeftPercentage(DateTime startDate, DateTime endDate, DateTime currentDate) =>
        Math.Clamp((float)((endDate - currentDate) / (endDate - startDate)), 0, 1);

    public static float GetTimeLapsedPercentage(DateTime startDate, DateTime endDate, DateTime currentDate) =>
        Math.Clamp((float)((currentDate - startDate) / (endDate - startDate)), 0, 1);

    /// <summary>The point between A and B that lies closest.</summary>
    public static Vector3 PuntoCercanoEnLinea(Vector3 vA, Vector3 vB, Vector3 vPoint)
    {
        var line = vB - vA;
        return line.Length() <= 1e-5f ? vA : vA + line * Math.Clamp(Vector3.Dot(vPoint - vA, line) / line.LengthSquared(), 0, 1);
    }

    public static int getSortingOrderBase(Vector3 position, float heightSprite) => getSortingOrder(position.Y - heightSprite);
    public static int getSortingOrder(float positionY) => 10000 - (int)(positionY * 100);

    /// <summary>The same angle, a turn less or more, so that the way from the current one is the shortest.</summary>
    public static float AnguloMasCercano(float actual, float nuevo)
    {
        var way = Math.Abs(nuevo - actual);
        if (Math.Abs(nuevo - 360 - actual) < way) return nuevo - 360;
        return Math.Abs(nuevo + 360 - actual) < way ? nuevo + 360 : nuevo;
    }

    /// <summary>What the local player wins, and what he loses; both add up to the points at stake.</summary>
    public static int[] EloCalculator(int localPlayerElo, int opponentElo)
    {
        var expected = 1 / (1 + Math.Pow(10, (opponentElo - localPlayerElo) / 400.0));
        int[] points = [(int)((1 - expected) * eloEnJuego), (int)(expected * eloEnJuego)];
        if (points.Sum() < eloEnJuego) points[opponentElo < localPlayerElo ? 0 : 1]++;
        return points;
    }

    /// <summary>Zero for a polygon without area.</summary>
    public static Vector2 GetCentroid(IReadOnlyList<Vector2> poly)
    {
        var area = 0f;
        var sum = Vector2.Zero;
        for (int i = 0, j = poly.Count - 1; i < poly.Count; j = i++)
        {
            var part = poly[j].Y * poly[i].X - poly[j].X * poly[i].Y;
            area += part;
            sum += (poly[i] + poly[j]) * part;
        }
        return Math.Abs(area) < 1e-7f ? Vector2.Zero : sum / (3 * area);
    }

    public static bool PolyContainsPoint(IReadOnlyList<Vector2> polyPoints, Vector2 p)
    {
        var isInside = false;
        for (int i = 0, j = polyPoints.Count - 1; i < polyPoints.Count; j = i++)
        {
            var a = polyPoints[i];
            var b = polyPoints[j];
            if ((a.Y <= p.Y) != (b.Y <= p.Y) && p.X < a.X + (p.Y - a.Y) * (b.X - a.X) / (b.Y - a.Y)) isInside = !isInside;
        }
        return isInside;
    }

    public static bool LineToLineIntersection(
        Vector3 pointA, Vector3 directionA, Vector3 pointB, Vector3 directionB, out Vector3 intersectionPoint)
    {
        var between = pointB - pointA;
        var cross = Vector3.Cross(directionA, directionB);
        intersectionPoint = Vector3.Zero;
        if (Math.Abs(Vector3.Dot(between, cross)) >= 0.0001f || cross.LengthSquared() <= 0.0001f) return false;
        var share = Vector3.Dot(Vector3.Cross(between, directionB), cross) / cross.LengthSquared();
        intersectionPoint = pointA + directionA * share;
        return true;
    }

    /// <summary>The middle twice, then one below and one above in turn until the start is passed: 0 to 3 is 1, 1, 0, 2.</summary>
    public static IEnumerable<int> NumbersFromCenterToEdge(int start, int end)
    {
        var above = (start + end) / 2;
        for (var below = above; below >= start; below--)
        {
            yield return below;
            if (above <= end) yield return above++;
        }
    }
}
