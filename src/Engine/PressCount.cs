namespace Pax.Engine;

/// <summary>
/// Finds presses of the mouse button that the window has missed because they were too short. It compares the presses that the window reports with
/// those that the operating system has counted, so that each press counts once.
/// </summary>
public sealed class PressCount
{
    /// <summary>Number of presses that the window must have reported by now: those counted before this frame.</summary>
    private int _countedBeforeFrame;

    /// <summary>Number of presses that the window has either reported or missed.</summary>
    private int _reportedOrMissed;

    /// <summary>
    /// Number of missed presses that <see cref="TakePress"/> has passed on to the game. The window may still report them late.
    /// </summary>
    private int _missedAndPassedOn;

    /// <summary>
    /// How often the mouse button has been pressed since the start, as the operating system has counted. The caller keeps this number up to date.
    /// </summary>
    public int CountedBySystem { get; set; }

    /// <summary>
    /// Starts a frame: presses that are in <see cref="CountedBySystem"/> by now count as missed if the window doesn't report them in this frame.
    /// Call this before updating <see cref="CountedBySystem"/>.
    /// </summary>
    public void BeginFrame() => _countedBeforeFrame = CountedBySystem;

    /// <summary>
    /// Whether the game should handle a press of the button in this frame: one that the window reports, or one that it has missed. Call this once a
    /// frame.
    /// </summary>
    /// <param name="windowReportsPress">Whether the window reports a press in this frame.</param>
    /// <param name="isMissedPressForGame">Whether a press that the window has missed was meant for this window.</param>
    public bool TakePress(bool windowReportsPress, bool isMissedPressForGame)
    {
        if (windowReportsPress)
        {
            var isLateReport = _missedAndPassedOn > 0 && _reportedOrMissed >= CountedBySystem;
            if (isLateReport) _missedAndPassedOn--; else _reportedOrMissed++;
            return !isLateReport;
        }
        var hasWindowMissedPress = _countedBeforeFrame > _reportedOrMissed;
        if (!hasWindowMissedPress) return false;
        _reportedOrMissed = _countedBeforeFrame;
        if (isMissedPressForGame) _missedAndPassedOn++;
        return isMissedPressForGame;
    }
}
