namespace Pax.Engine;

/// <summary>
/// Finds presses of the mouse button that the window has missed because they were too short. It compares the presses that the window reports with
/// those that the operating system has counted, so that each press counts once.
/// </summary>
public sealed class PressCount
{
    /// <summary>Number of presses that the window must have reported by now: those counted before this frame.</summary>
    private int _expected;

    /// <summary>Number of presses that the window has either reported or missed.</summary>
    private int _settled;

    /// <summary>Number of missed presses that the game got from this class. The window may still report them late.</summary>
    private int _added;

    /// <summary>Number of presses that the operating system has counted since the start. Set by the caller.</summary>
    public int Heard { get; set; }

    /// <summary>Call this in each frame before <see cref="Heard"/> is updated.</summary>
    public void BeginFrame() => _expected = Heard;

    /// <summary>Returns whether the game gets a press of the button in this frame. Call this once a frame.</summary>
    /// <param name="sawOne">Whether the window reports a press.</param>
    /// <param name="isOurs">Whether a press that the window has missed was meant for it.</param>
    public bool CountPress(bool sawOne, bool isOurs)
    {
        if (sawOne)
        {
            var isLateReport = _added > 0 && _settled >= Heard;
            if (isLateReport) _added--; else _settled++;
            return !isLateReport;
        }
        if (_expected <= _settled) return false;
        _settled = _expected;
        if (isOurs) _added++;
        return isOurs;
    }
}
