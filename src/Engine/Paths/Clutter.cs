using System.Numerics;

namespace Pax.Engine;

/// <summary>The furniture of a floor, and the ways round it from corner to corner.</summary>
internal sealed class Clutter
{
    private readonly List<Box> _boxes;
    private readonly List<Vector2> _corners = [];

    /// <summary>Which corners each one sees, found out when somebody first comes by.</summary>
    private readonly bool[]?[] _sees;
    private readonly (float Length, int Next, bool IsDone)[] _ways;

    public Clutter(Box room, List<Box> boxes)
    {
        _boxes = boxes;
        foreach (var (min, max) in boxes.Select(box => box.Grow(0.02f)))
            foreach (var corner in (Vector2[])[min, max, new(min.X, max.Y), new(max.X, min.Y)])
                if (room.Contains(corner) && !boxes.Exists(box => box.Contains(corner))) _corners.Add(corner);
        _sees = new bool[_corners.Count][];
        _ways = new (float, int, bool)[_corners.Count];
    }

    /// <summary>Whoever sits or stands within a piece of furniture gets out of it anywhere.</summary>
    public bool IsClear(Vector2 from, Vector2 to)
    {
        foreach (var box in _boxes)
            if (!box.Contains(from) && !box.Contains(to) && box.Cut(from, to) is not null) return false;
        return true;
    }

    /// <summary>Adds the corners of the shortest way round. If there is none, people squeeze through.</summary>
    public void GoRound(Vector2 from, Vector2 to, List<Vector2> bends)
    {
        for (var i = 0; i < _ways.Length; i++)
            _ways[i] = (IsClear(_corners[i], to) ? Vector2.Distance(_corners[i], to) : float.PositiveInfinity, -1, false);
        var (best, shortest) = (-1, float.PositiveInfinity);
        while (Nearest() is var at and >= 0 && _ways[at].Length < shortest)
        {
            _ways[at].IsDone = true;
            if (IsClear(from, _corners[at]) && _ways[at].Length + Vector2.Distance(from, _corners[at]) is var whole && whole < shortest) (best, shortest) = (at, whole);
            var sees = _sees[at] ??= LookFrom(_corners[at]);
            for (var i = 0; i < _ways.Length; i++)
                if (sees[i] && _ways[at].Length + Vector2.Distance(_corners[at], _corners[i]) is var length && length < _ways[i].Length)
                    _ways[i] = (length, at, false);
        }
        for (; best >= 0; best = _ways[best].Next) bends.Add(_corners[best]);
    }

    private bool[] LookFrom(Vector2 corner) => [.. _corners.Select(other => IsClear(corner, other))];

    /// <summary>The corner closest to the end that has not been looked at.</summary>
    private int Nearest()
    {
        var nearest = -1;
        for (var i = 0; i < _ways.Length; i++)
            if (!_ways[i].IsDone && _ways[i].Length < float.PositiveInfinity && (nearest < 0 || _ways[i].Length < _ways[nearest].Length)) nearest = i;
        return nearest;
    }
}
