using Pax.Engine;

namespace Torvane.UI;

/// <summary>
/// Where somebody can speak without standing before what it is about: the camera has that in the middle, so it is over the bar,
/// beside a menu that is docked, and under the counters while a menu lies at the foot of a tall window.
/// </summary>
public sealed class SpeechRoom(UISystem screens)
{
    private const float Edge = 10, Widest = 540, Height = 126, Bar = 108, Foot = 24;

    /// <summary>In units of the window, from its lower left corner. Speakers stand at its ends, and lines grow upwards.</summary>
    public Rect Find(Rect window)
    {
        var menu = screens.CurrentMenuInStack?.Popup;
        var free = window.Width - (menu is { IsDocked: true } ? Theme.DockWidth + 2 * Theme.DockEdge : 0);
        var width = Math.Min(free - 2 * Edge, Widest);
        var foot = menu is null ? Bar : menu.IsDocked ? Foot : window.Height - Theme.TwoLinesOfCounters - Height;
        return new Rect((free - width) / 2, foot, width, Height);
    }
}
