using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>Scrolls a list to one of its elements.</summary>
public static class UIExtensions
{
    /// <summary>Scrolls at once so that an element is in the middle. Does nothing if the element is completely visible.</summary>
    public static void ScrollToCenter(this ScrollView scrollRect, Area target) =>
        scrollRect.Position = scrollRect.Position with { Y = scrollRect.PositionFor(target, isAtTop: false) };

    /// <summary>Scrolls over some seconds until an element is in the middle. The list stays still if the element is completely visible.</summary>
    public static Tween SmoothScrollToCenter(this ScrollView scrollRect, Area target, float duration) =>
        scrollRect.ScrollTo(new Vector2(0, scrollRect.PositionFor(target, isAtTop: false)), duration).Ease(Ease.CubicOut);

    public static Tween ScrollToTop(this ScrollView scrollRect, Area target, float duration) =>
        scrollRect.ScrollTo(new Vector2(0, scrollRect.PositionFor(target, isAtTop: true)), duration).Ease(Ease.BackOut);

    /// <summary>
    /// The scroll position, from 0 at the bottom to 1 at the top, at which an element is in the middle or at the top. For the middle, this is the
    /// current position if the element is completely visible.
    /// </summary>
    private static float PositionFor(this ScrollView scrollRect, Area target, bool isAtTop)
    {
        var content = scrollRect.Content!;
        var viewport = scrollRect.Viewport!.Rect;
        var hidden = content.Rect.Height - viewport.Height;
        if (hidden <= 0) return scrollRect.Position.Y;

        // Distances from the top of the content: to the element's edges, and to the top of the visible part.
        var top = DistanceFromTopTo(target.Rect.Top);
        var bottom = DistanceFromTopTo(target.Rect.Y);
        var scrolled = (1 - scrollRect.Position.Y) * hidden;
        var isVisible = top >= scrolled && bottom <= scrolled + viewport.Height;
        if (!isAtTop && isVisible) return scrollRect.Position.Y;
        var wantedScroll = isAtTop ? top : (top + bottom - viewport.Height) / 2;
        return Math.Clamp(1 - wantedScroll / hidden, 0, 1);

        float DistanceFromTopTo(float y) => content.Rect.Top - content.FromScreen(target.ToScreen(new Vector2(0, y))).Y;
    }
}
