using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>
/// Ready-made ways for an element to come and go. Where it stands is read when one is asked for; its first state is set when
/// the sequence begins.
/// </summary>
public static class UIAnimations
{
    public static Sequence FadeIn(this Group canvasGroup, float duration) =>
        canvasGroup.Begin(activate: true).Append(canvasGroup.Fade(1, duration));

    public static Sequence FadeOut(this Group canvasGroup, float duration) =>
        canvasGroup.Begin().Append(canvasGroup.Fade(0, duration)).Append(canvasGroup.Deactivate);

    public static Sequence BouncyScaleIn(this Group canvasGroup, float bounciness, float duration) =>
        canvasGroup.Begin(activate: true, () => canvasGroup.Object.LocalScale = Vector3.Zero)
            .Append(canvasGroup.Scale(Vector3.One, duration).Ease(Ease.BackOutBy(bounciness)));

    public static Sequence BouncyScaleOut(this Group canvasGroup, float bounciness, float duration) =>
        canvasGroup.Begin(activate: false, () => canvasGroup.Object.LocalScale = Vector3.One)
            .Append(canvasGroup.Scale(Vector3.Zero, duration).Ease(Ease.BackInBy(bounciness))).Append(canvasGroup.Deactivate);

    /// <summary>Both ends are places.</summary>
    public static Sequence AppearVertical(this Group canvasGroup, float startY, float finalY, float duration)
    {
        var x = canvasGroup.Area().AnchoredPosition.X;
        return canvasGroup.Appear(new Vector2(x, startY), new Vector2(x, finalY), duration);
    }

    public static Sequence AppearHorizontal(this Group canvasGroup, float startX, float finalX, float duration)
    {
        var y = canvasGroup.Area().AnchoredPosition.Y;
        return canvasGroup.Appear(new Vector2(startX, y), new Vector2(finalX, y), duration);
    }

    /// <summary>Both ends are distances from where it stands.</summary>
    public static Sequence DisappearVertical(this Group canvasGroup, float startY, float finalY, float duration) =>
        canvasGroup.Disappear(new Vector2(0, startY), new Vector2(0, finalY), duration);

    public static Sequence DisappearHorizontal(this Group canvasGroup, float startX, float finalX, float duration) =>
        canvasGroup.Disappear(new Vector2(startX, 0), new Vector2(finalX, 0), duration);

    public static Sequence ResizeHorizontal(this Group canvasGroup, float startWidth, float finalWidth, float duration)
    {
        var height = canvasGroup.Area().SizeDelta.Y;
        return canvasGroup.Resize(new Vector2(startWidth, height), new Vector2(finalWidth, height), duration);
    }

    public static Sequence ResizeVertical(this Group canvasGroup, float startHeight, float finalHeight, float duration)
    {
        var width = canvasGroup.Area().SizeDelta.X;
        return canvasGroup.Resize(new Vector2(width, startHeight), new Vector2(width, finalHeight), duration);
    }

    /// <summary>Within a row or column, which follows the preferred size.</summary>
    public static Sequence ResizeHorizontalLayout(this Group canvasGroup, float startWidth, float finalWidth, float duration)
    {
        var height = canvasGroup.Preferred().Size.Y;
        return canvasGroup.ResizeLayout(new Vector2(startWidth, height), new Vector2(finalWidth, height), duration);
    }

    public static Sequence ResizeVerticalLayout(this Group canvasGroup, float startHeight, float finalHeight, float duration)
    {
        var width = canvasGroup.Preferred().Size.X;
        return canvasGroup.ResizeLayout(new Vector2(width, startHeight), new Vector2(width, finalHeight), duration);
    }

    public static Sequence AppearResizingHorizontal(this Group canvasGroup, float startWidth, float finalWidth, float duration) =>
        canvasGroup.Begin(activate: true, () => canvasGroup.Alpha = 0)
            .Append(canvasGroup.ResizeHorizontal(startWidth, finalWidth, duration)).Join(canvasGroup.Fade(1, duration));

    public static Sequence DisappearResizingHorizontal(this Group canvasGroup, float startWidth, float finalWidth, float duration) =>
        canvasGroup.Begin(activate: false, () => canvasGroup.Alpha = 1)
            .Append(canvasGroup.ResizeHorizontal(startWidth, finalWidth, duration)).Join(canvasGroup.Fade(0, duration))
            .Append(canvasGroup.Deactivate);

    private static Sequence Appear(this Group canvasGroup, Vector2 start, Vector2 end, float duration) =>
        canvasGroup.Begin(activate: true, () => (canvasGroup.Alpha, canvasGroup.Area().AnchoredPosition) = (0, start))
            .Append(canvasGroup.Fade(1, duration)).Join(canvasGroup.Move(end, duration));

    private static Sequence Disappear(this Group canvasGroup, Vector2 start, Vector2 end, float duration)
    {
        var place = canvasGroup.Area().AnchoredPosition;
        return canvasGroup.Begin(activate: false, () => (canvasGroup.Alpha, canvasGroup.Area().AnchoredPosition) = (1, place + start))
            .Append(canvasGroup.Fade(0, duration)).Join(canvasGroup.Move(place + end, duration)).Append(canvasGroup.Deactivate);
    }

    private static Sequence Resize(this Group canvasGroup, Vector2 start, Vector2 end, float duration)
    {
        var area = canvasGroup.Area();
        return canvasGroup.Begin(activate: false, () => area.SizeDelta = start)
            .Append(canvasGroup.World.Tweens.To(canvasGroup.Object, () => area.SizeDelta, size => area.SizeDelta = size, end, duration));
    }

    private static Sequence ResizeLayout(this Group canvasGroup, Vector2 start, Vector2 end, float duration)
    {
        var preferred = canvasGroup.Preferred();
        return canvasGroup.Begin(activate: false, () => preferred.Size = start)
            .Append(canvasGroup.World.Tweens.To(canvasGroup.Object, () => preferred.Size, size => preferred.Size = size, end, duration));
    }

    private static Sequence Begin(this Group canvasGroup, bool activate = false, Action? prepare = null) =>
        canvasGroup.World.Tweens.Sequence(canvasGroup.Object).Append(() =>
        {
            if (activate) canvasGroup.Object.ActiveSelf = true;
            prepare?.Invoke();
        });

    private static void Deactivate(this Group canvasGroup) => canvasGroup.Object.ActiveSelf = false;

    private static Tween Fade(this Group canvasGroup, float alpha, float duration) =>
        canvasGroup.World.Tweens.To(canvasGroup.Object, () => canvasGroup.Alpha, value => canvasGroup.Alpha = value, alpha, duration);

    private static Tween Scale(this Group canvasGroup, Vector3 scale, float duration) => canvasGroup.World.Tweens.To(
        canvasGroup.Object, () => canvasGroup.Object.LocalScale, value => canvasGroup.Object.LocalScale = value, scale, duration);

    private static Tween Move(this Group canvasGroup, Vector2 end, float duration)
    {
        var area = canvasGroup.Area();
        return canvasGroup.World.Tweens.To(canvasGroup.Object, () => area.AnchoredPosition, value => area.AnchoredPosition = value, end, duration);
    }

    private static Area Area(this Group canvasGroup) => canvasGroup.Object.Get<Area>() ?? canvasGroup.Object.Add<Area>();
    private static Preferred Preferred(this Group canvasGroup) =>
        canvasGroup.Object.Get<Preferred>() ?? canvasGroup.Object.Add<Preferred>();
}
