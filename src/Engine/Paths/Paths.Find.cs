using System.Numerics;

namespace Pax.Engine;

public sealed partial class Paths
{
    /// <summary>How far beside the ground one may stand and still be taken to be on it.</summary>
    private const float Reach = 1;

    private readonly List<Gate> _gates = [];

    /// <summary>Fills in the points of the shortest way. If there is none, says why.</summary>
    /// <param name="lane">0 cuts corners closely, 1 goes round them in a wide bow.</param>
    public string? Find(Vector3 from, Vector3 to, float lane, List<Vector3> points)
    {
        if (_isOld) Rebuild();
        points.Clear();
        var (start, end) = (Floor.Flat(from), Floor.Flat(to));
        if (FloorAt(start) is not { } first) return $"There is no ground at {from}";
        if (FloorAt(end) is not { } last) return $"There is no ground at {to}";
        end = last.Nearest(end);
        if (!Search(first, start, last, end)) return $"There is no way from {from} to {to}";
        points.Add(from);
        PullTight(start, end, lane, from.Y, points);
        points.Add(new Vector3(end.X, to.Y, end.Y));
        return null;
    }

    private Floor? FloorAt(Vector2 point)
    {
        Floor? nearest = null;
        var shortest = Reach;
        foreach (var floor in _floors)
        {
            var distance = Vector2.Distance(point, floor.Nearest(point));
            if (distance < shortest) (nearest, shortest) = (floor, distance);
        }
        return nearest;
    }

    /// <summary>Goes on from whichever passage promises the shortest way, and leaves the gates of the best one in order.</summary>
    private bool Search(Floor first, Vector2 start, Floor last, Vector2 end)
    {
        _gates.Clear();
        if (first == last) return true;
        foreach (var passage in _passages) passage.Forget();
        foreach (var passage in first.Passages) passage.Reach(start, 0, null);
        while (MostPromising(end) is { } reached)
        {
            if (reached.Into == last)
            {
                NoteGates(reached);
                return true;
            }
            reached.IsDone = true;
            foreach (var passage in reached.Into.Passages) passage.Reach(reached.End, reached.Length, reached);
        }
        return false;
    }

    private void NoteGates(Passage last)
    {
        for (var passage = last; passage is not null; passage = passage.Before)
        {
            _gates.Add(passage.Far);
            _gates.Add(passage.Near);
        }
        _gates.Reverse();
    }

    private Passage? MostPromising(Vector2 end)
    {
        Passage? best = null;
        var shortest = float.PositiveInfinity;
        foreach (var passage in _passages)
        {
            if (passage.IsDone || passage.Length + Vector2.Distance(passage.End, end) is var length && length >= shortest) continue;
            (best, shortest) = (passage, length);
        }
        return best;
    }

    /// <summary>
    /// A string through all gates, pulled tight: it only bends at their ends. From each bend we look ahead through the gates,
    /// until one lies wholly to the left or right of what can be seen: there is the next bend.
    /// </summary>
    private void PullTight(Vector2 bend, Vector2 end, float lane, float height, List<Vector3> points)
    {
        for (var i = 0; i < _gates.Count; i++) _gates[i] = _gates[i].Narrow(lane * 0.6f);
        _gates.Add(new Gate(end, end));
        for (var next = 0; NextBend(ref next, bend) is { } found; bend = found) points.Add(new Vector3(found.X, height, found.Y));
    }

    private Vector2? NextBend(ref int next, Vector2 from)
    {
        var (left, right, leftAt, rightAt) = (Vector2.Zero, Vector2.Zero, -1, -1);
        for (var i = next; i < _gates.Count; i++)
        {
            if (_gates[i].Left == from || _gates[i].Right == from) continue;
            var (gateLeft, gateRight) = (_gates[i].Left - from, _gates[i].Right - from);
            if (leftAt >= 0 && IsLeftOf(left, gateRight))
            {
                next = leftAt + 1;
                return _gates[leftAt].Left;
            }
            if (rightAt >= 0 && IsLeftOf(gateLeft, right))
            {
                next = rightAt + 1;
                return _gates[rightAt].Right;
            }
            if (leftAt < 0 || !IsLeftOf(left, gateLeft)) (left, leftAt) = (gateLeft, i);
            if (rightAt < 0 || !IsLeftOf(gateRight, right)) (right, rightAt) = (gateRight, i);
        }
        return null;
    }

    private static bool IsLeftOf(Vector2 direction, Vector2 other) => direction.X * other.Y - direction.Y * other.X > 0.0001f;
}
