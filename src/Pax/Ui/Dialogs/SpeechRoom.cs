using Pax.Engine;

namespace Torvane.UI;

/// <summary>The ground with its ends, where speakers stand, and how wide one of them is together with his line.</summary>
public readonly record struct SpeechPlace(float Left, float Right, float Ground, float Width)
{
    public float Middle => (Left + Right) / 2;
}

/// <summary>
/// Where somebody can speak without standing before what it is about: the camera has that in the middle, so he stands below it. The
/// bar carries him, or the tab of a folder at the foot of a tall window; beside a docked one it is the window's edge.
/// </summary>
public sealed class SpeechRoom(UISystem screens)
{
    private const float Edge = 10, Widest = 540, Height = 154, BarTop = 92;

    /// <summary>So far from its end a bar or a tab is round.</summary>
    private const float Round = 16;

    /// <summary>In units of the window, from its lower left corner.</summary>
    public SpeechPlace Find(Rect window)
    {
        var menu = screens.CurrentMenuInStack?.Popup;
        var free = window.Width - (menu is { IsDocked: true } ? Theme.DockWidth + 2 * Theme.DockEdge : 0);
        var width = Math.Min(free - 2 * Edge, Widest);
        var left = (free - width) / 2;
        var right = (free + width) / 2;
        if (menu is { IsDocked: true }) return new SpeechPlace(left, right, 0, width);
        if (menu is null)
        {
            var aside = screens.World.Screen.IsWide ? (width - Theme.DockWidth) / 2 + Round : 0;
            return new SpeechPlace(left + aside, right - aside, BarTop, width);
        }
        var tab = menu.Tab.Object.Area!;
        var corner = tab.ToScreen(new(tab.Rect.X, tab.Rect.Top)) * window.Width / screens.World.Screen.Width;
        left = corner.X + Round;
        return new SpeechPlace(left, right, Math.Min(corner.Y, window.Height - Theme.TwoLinesOfCounters - Height), right - left);
    }
}
