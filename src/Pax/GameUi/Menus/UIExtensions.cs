using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>Brings something in a list into sight. What fits as a whole stays where it is.</summary>
public static class UIExtensions
{
    public static void ScrollToCenter(this ScrollView scrollRect, Area target) =>
        scrollRect.Position = scrollRect.Position with { Y = scrollRect.PositionFor(target, isAtTop: false) };

    public static Tween SmoothScrollToCenter(this ScrollView scrollRect, Area target, float duration) =>
        scrollRect.ScrollTo(new Vector2(0, scrollRect.PositionFor(target, isAtTop: false)), duration).Ease(Ease.CubicOut);

    public static Tween ScrollToTop(this ScrollView scrollRect, Area target, float duration) =>
        scrollRect.ScrollTo(new Vector2(0, scrollRect.PositionFor(target, isAtTop: true)), duration).Ease(Ease.BackOut);

    /// <summary>From 0 at the foot to 1 at the top.</summary>
    private static float PositionFor(this ScrollView scrollRect, Area target, bool isAtTop)
    {
        var (content, viewport) = (scrollRect.Content!, scrollRect.Viewport!.Rect);
        var hidden = content.Rect.Height - viewport.Height;
        if (hidden <= 0) return scrollRect.Position.Y;
        var place = target.Rect;
        var (top, foot) = (HeightOf(place.Top), HeightOf(place.Y));
        var fromTop = isAtTop ? content.Rect.Top - top : content.Rect.Top - (top + foot) / 2 - viewport.Height / 2;
        return Math.Clamp(1 - fromTop / hidden, 0, 1);

        float HeightOf(float y) => content.FromScreen(target.ToScreen(new Vector2(0, y))).Y;
    }
}
