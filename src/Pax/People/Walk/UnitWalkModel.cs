using System.Runtime.InteropServices;

namespace Torvane.Walk;

/// <summary>The segments of one walk, in their order, with the index of the current one.</summary>
public sealed class UnitWalkModel
{
    private readonly List<UnitWalkSegment> _segments = [];
    private int _current;

    /// <summary>The current segment and all after it.</summary>
    public Span<UnitWalkSegment> Rest => CollectionsMarshal.AsSpan(_segments)[_current..];

    /// <summary>The segment that the unit walks now. After the last one, an empty segment whose inUse is false.</summary>
    public UnitWalkSegment Current => _current < _segments.Count ? _segments[_current] : default;

    public void Add(in UnitWalkSegment segment) => _segments.Add(segment);
    public void GoOn() => _current = Math.Min(_current + 1, _segments.Count);

    public void Clear()
    {
        _segments.Clear();
        _current = 0;
    }
}
