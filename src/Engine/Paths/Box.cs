using System.Numerics;

namespace Pax.Engine;

/// <summary>A rectangle as seen from above. Whoever stands on its edge is outside.</summary>
internal readonly record struct Box(Vector2 Min, Vector2 Max)
{
    /// <summary>What a box of an object covers, however it is turned.</summary>
    public static Box Of(SceneObject thing, Vector3 min, Vector3 max)
    {
        var from = new Vector2(float.MaxValue);
        var to = new Vector2(float.MinValue);
        foreach (var corner in (ReadOnlySpan<Vector3>)[min, max, min with { X = max.X }, max with { X = min.X }])
        {
            var point = Flat(thing.ToWorld(corner));
            from = Vector2.Min(from, point);
            to = Vector2.Max(to, point);
        }
        return new(from, to);
    }

    public static Vector2 Flat(Vector3 point) => new(point.X, point.Z);
    public bool Contains(Vector2 point) => point.X > Min.X && point.X < Max.X && point.Y > Min.Y && point.Y < Max.Y;
    public bool Overlaps(Box other) => Min.X < other.Max.X && Min.Y < other.Max.Y && Max.X > other.Min.X && Max.Y > other.Min.Y;
    public Vector2 Nearest(Vector2 point) => Vector2.Clamp(point, Min, Max);
    public Box Grown(float by) => new(Min - new Vector2(by), Max + new Vector2(by));

    /// <summary>Which part of a line lies inside, from 0 to 1; none when it passes by.</summary>
    public (float Enter, float Leave)? Cut(Vector2 from, Vector2 to)
    {
        var enter = 0f;
        var leave = 1f;
        var way = to - from;
        for (var axis = 0; axis < 2; axis++)
        {
            if (way[axis] == 0 && (from[axis] <= Min[axis] || from[axis] >= Max[axis])) return null;
            if (way[axis] == 0) continue;
            var one = (Min[axis] - from[axis]) / way[axis];
            var other = (Max[axis] - from[axis]) / way[axis];
            enter = Math.Max(enter, Math.Min(one, other));
            leave = Math.Min(leave, Math.Max(one, other));
        }
        return leave - enter > 0.0001f ? (enter, leave) : null;
    }
}
