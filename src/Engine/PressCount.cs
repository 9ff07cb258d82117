namespace Pax.Engine;

/// <summary>Presses that the screen has heard of beside those that the window saw, so that each counts once.</summary>
public sealed class PressCount
{
    private int _expected, _counted, _madeUp;

    public int Heard { get; set; }

    /// <summary>What was heard until now, the window must have seen in this frame.</summary>
    public void BeginFrame() => _expected = Heard;

    public bool IsPress(bool sawOne, bool isOurs)
    {
        if (sawOne && _madeUp > 0 && _counted >= Heard)
        {
            _madeUp--; // It comes late, and was counted when it was missed.
            return false;
        }
        if (sawOne)
        {
            _counted++;
            return true;
        }
        if (_expected <= _counted) return false;
        _counted = _expected;
        if (isOurs) _madeUp++;
        return isOurs;
    }
}
