using System.Runtime.InteropServices;

namespace Torvane.Walk;

/// <summary>The pieces of one walk in their order, and which of them is walked now.</summary>
public sealed class UnitWalkModel
{
    private readonly List<UnitWalkSegment> _segments = [];
    private int _current;

    /// <summary>The one that is walked now and all after it.</summary>
    public Span<UnitWalkSegment> Rest => CollectionsMarshal.AsSpan(_segments)[_current..];

    /// <summary>Not in use when the walk is over.</summary>
    public UnitWalkSegment Current => _current < _segments.Count ? _segments[_current] : default;

    public void Add(in UnitWalkSegment segment) => _segments.Add(segment);
    public void GoOn() => _current = Math.Min(_current + 1, _segments.Count);

    public void Clear()
    {
        _segments.Clear();
        _current = 0;
    }
}
