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
        foreach (var (min, max) in boxes.Select(box => box.Grown(0.02f)))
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
        var best = -1;
        var shortest = float.PositiveInfinity;
        while (Nearest() is var at and >= 0 && _ways[at].Length < shortest)
        {
            _ways[at].IsDone = true;
            var whole = _ways[at].Length + Vector2.Distance(from, _corners[at]);
            if (whole < shortest && IsClear(from, _corners[at]))
            {
                best = at;
                shortest = whole;
            }
            GoOnFrom(at);
        }
        for (; best >= 0; best = _ways[best].Next) bends.Add(_corners[best]);
    }

    /// <summary>Corners that it sees may have a shorter way by this one.</summary>
    private void GoOnFrom(int at)
    {
        var sees = _sees[at] ??= LookFrom(_corners[at]);
        for (var i = 0; i < _ways.Length; i++)
        {
            if (!sees[i]) continue;
            var length = _ways[at].Length + Vector2.Distance(_corners[at], _corners[i]);
            if (length < _ways[i].Length) _ways[i] = (length, at, false);
        }
    }

    private bool[] LookFrom(Vector2 corner) => [.. _corners.Select(other => IsClear(corner, other))];

    /// <summary>The corner closest to the end that has not been looked at.</summary>
    private int Nearest()
    {
        var nearest = -1;
        var shortest = float.PositiveInfinity;
        for (var i = 0; i < _ways.Length; i++)
            if (!_ways[i].IsDone && _ways[i].Length < shortest)
            {
                nearest = i;
                shortest = _ways[i].Length;
            }
        return nearest;
    }
}
