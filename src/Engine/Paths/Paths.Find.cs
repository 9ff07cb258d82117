using System.Numerics;

namespace Pax.Engine;

public sealed partial class Paths
{
    /// <summary>How far beside the ground one may stand and still be taken to be on it.</summary>
    private const float Reach = 1;

    /// <summary>What nobody sees that he steps over.</summary>
    private const float LowStep = 0.05f;

    private readonly List<Gate> _gates = [];
    private readonly List<Floor> _floorsOnWay = [];
    private readonly List<Vector2> _bends = [], _round = [];

    /// <summary>Fills in the points of the shortest way. If there is none, says why.</summary>
    /// <param name="lane">0 cuts corners closely, 1 goes round them in a wide bow.</param>
    public string? Find(Vector3 from, Vector3 to, float lane, List<Vector3> points)
    {
        if (_isOld) Rebuild();
        points.Clear();
        var start = Box.Flat(from);
        var end = Box.Flat(to);
        if (FloorAt(start) is not { } first) return $"There is no ground at {from}";
        if (FloorAt(end) is not { } last) return $"There is no ground at {to}";
        end = last.Area.Nearest(end);
        if (!Search(first, start, last, end)) return $"There is no way from {from} to {to}";
        _bends.Clear();
        _bends.Add(start);
        PullTight(start, end, lane);
        _bends.Add(end);
        foreach (var floor in _floorsOnWay) GoRoundFurniture(floor);
        var ground = Math.Min(from.Y, to.Y);
        if (from.Y > ground + LowStep) _bends.Insert(1, OneStep(_bends[0], _bends[1]));
        if (to.Y > ground + LowStep) _bends.Insert(_bends.Count - 1, OneStep(_bends[^1], _bends[^2]));
        foreach (var bend in _bends) points.Add(new Vector3(bend.X, ground, bend.Y));
        (points[0], points[^1]) = (from, points[^1] with { Y = to.Y });
        return null;
    }

    /// <summary>Whoever gets out of a bed, or into one, walks on the ground between.</summary>
    private static Vector2 OneStep(Vector2 from, Vector2 to)
    {
        const float length = 0.5f;
        return Vector2.Lerp(from, to, Math.Min(0.5f, length / Math.Max(Vector2.Distance(from, to), 0.001f)));
    }

    private Floor? FloorAt(Vector2 point)
    {
        Floor? nearest = null;
        var shortest = Reach;
        foreach (var floor in _floors)
        {
            var distance = Vector2.Distance(point, floor.Area.Nearest(point));
            if (distance < shortest)
            {
                nearest = floor;
                shortest = distance;
            }
        }
        return nearest;
    }

    /// <summary>Goes on from the passage that promises the shortest way, and leaves the gates of the best one in order.</summary>
    private bool Search(Floor first, Vector2 start, Floor last, Vector2 end)
    {
        _gates.Clear();
        _floorsOnWay.Clear();
        _floorsOnWay.Add(first);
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
            _floorsOnWay.Add(passage.Into);
        }
        _gates.Reverse();
    }

    private Passage? MostPromising(Vector2 end)
    {
        Passage? best = null;
        var shortest = float.PositiveInfinity;
        foreach (var passage in _passages)
        {
            var length = passage.Length + Vector2.Distance(passage.End, end);
            if (!passage.IsDone && length < shortest)
            {
                best = passage;
                shortest = length;
            }
        }
        return best;
    }

    /// <summary>
    /// A string through all gates, pulled tight: it only bends at their ends. From each bend we look ahead through the gates,
    /// until one lies wholly to the left or right of what can be seen: there is the next bend.
    /// </summary>
    private void PullTight(Vector2 bend, Vector2 end, float lane)
    {
        for (var i = 0; i < _gates.Count; i++) _gates[i] = _gates[i].Narrow(lane * 0.6f);
        _gates.Add(new Gate(end, end));
        for (var next = 0; NextBend(ref next, bend) is { } found; bend = found) _bends.Add(found);
    }

    private Vector2? NextBend(ref int next, Vector2 from)
    {
        var left = Vector2.Zero;
        var right = Vector2.Zero;
        var leftAt = -1;
        var rightAt = -1;
        for (var i = next; i < _gates.Count; i++)
        {
            if (_gates[i].Left == from || _gates[i].Right == from) continue;
            var gateLeft = _gates[i].Left - from;
            var gateRight = _gates[i].Right - from;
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
            if (leftAt < 0 || !IsLeftOf(left, gateLeft))
            {
                left = gateLeft;
                leftAt = i;
            }
            if (rightAt < 0 || !IsLeftOf(gateRight, right))
            {
                right = gateRight;
                rightAt = i;
            }
        }
        return null;
    }

    private static bool IsLeftOf(Vector2 direction, Vector2 other) => direction.X * other.Y - direction.Y * other.X > 0.0001f;

    /// <summary>Where the way meets furniture within a floor, that stretch takes the way round it.</summary>
    private void GoRoundFurniture(Floor floor)
    {
        if (floor.Clutter is not { } clutter) return;
        for (var i = _bends.Count - 1; i > 0; i--)
        {
            if (floor.Area.Cut(_bends[i - 1], _bends[i]) is not var (enter, leave)) continue;
            var from = Vector2.Lerp(_bends[i - 1], _bends[i], enter);
            var to = Vector2.Lerp(_bends[i - 1], _bends[i], leave);
            if (clutter.IsClear(from, to)) continue;
            _round.Clear();
            clutter.GoRound(from, to, _round);
            if (leave < 1) _round.Add(to);
            if (enter > 0) _round.Insert(0, from);
            _bends.InsertRange(i, _round);
        }
    }
}
