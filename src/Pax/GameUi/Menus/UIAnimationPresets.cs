using Pax.Engine;

namespace Torvane.Pax.GameUi;

/// <summary>Animations that replace a picture or a text by another one.</summary>
public static class UIAnimationPresets
{
    /// <summary>Shrinks the old picture and grows the new one. Does nothing if the picture is already shown.</summary>
    public static Sequence DOChangeIcon(this Picture icon, string sprite, float duration)
    {
        var sequence = icon.World.Tweens.Sequence(icon);
        if (icon.Image == sprite) return sequence;
        return sequence
            .Append(icon.Object.ScaleTo(0, duration / 2).Ease(Ease.BackIn))
            .Append(() => icon.Image = sprite)
            .Append(icon.Object.ScaleTo(1, duration / 2).Ease(Ease.BackOut));
    }

    public static void AnimateHeaderTitle(this Label title, string text)
    {
        const float seconds = 0.26f;
        title.World.Tweens.Kill(title, complete: true);
        title.World.Tweens.Sequence(title)
            .Append(title.FadeTo(0, seconds)).Append(() => title.Text = text).Append(title.FadeTo(1, seconds));
    }

    /// <summary>Removes the old text letter by letter from its end, then types the new one. Does nothing if the text is already shown.</summary>
    public static Sequence DOChangeText(this Label label, string text, float duration)
    {
        var sequence = label.World.Tweens.Sequence(label);
        if (label.Text == text) return sequence;
        return sequence
            .Append(label.ShowTo(0, duration / 2))
            .Append(() => label.Text = text)
            .Append(label.World.Tweens.FromTo(
                label, 0, share => label.VisibleCharacters = (int)(share * label.Characters), 1, duration / 2))
            .Append(() => label.VisibleCharacters = -1);
    }
}
