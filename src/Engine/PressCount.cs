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

    /// <summary>
    /// Number of presses that <see cref="CountPress"/> has added because the window missed them. The window may still report them late.
    /// </summary>
    private int _added;

    /// <summary>Number of presses that the operating system has counted since the start. Set by the caller.</summary>
    public int Heard { get; set; }

    /// <summary>
    /// Starts a frame: presses that are in <see cref="Heard"/> by now count as missed if the window doesn't report them in this frame. Call this
    /// before updating <see cref="Heard"/>.
    /// </summary>
    public void BeginFrame() => _expected = Heard;

    /// <summary>
    /// Whether the game should handle a press of the button in this frame: one that the window reports, or one that it has missed. Call this once a
    /// frame.
    /// </summary>
    /// <param name="sawOne">Whether the window reports a press.</param>
    /// <param name="isOurs">Whether a press that the window has missed was meant for this window.</param>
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
