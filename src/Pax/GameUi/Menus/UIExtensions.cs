using System.Numerics;
using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>Brings something in a list into sight. A list doesn't move for what is seen whole already.</summary>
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
        var content = scrollRect.Content!;
        var viewport = scrollRect.Viewport!.Rect;
        var hidden = content.Rect.Height - viewport.Height;
        if (hidden <= 0) return scrollRect.Position.Y;
        var place = target.Rect;
        var top = content.Rect.Top - HeightOf(place.Top);
        var foot = content.Rect.Top - HeightOf(place.Y);
        var passed = (1 - scrollRect.Position.Y) * hidden;
        if (!isAtTop && top >= passed && foot <= passed + viewport.Height) return scrollRect.Position.Y;
        return Math.Clamp(1 - (isAtTop ? top : (top + foot - viewport.Height) / 2) / hidden, 0, 1);

        float HeightOf(float y) => content.FromScreen(target.ToScreen(new Vector2(0, y))).Y;
    }
}
