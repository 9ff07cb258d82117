using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>Shows how much the player has of something, such as coins, beside its icon.</summary>
public sealed class Counter : Component
{
    public Picture Icon { get; set; } = null!;
    public Label Label { get; set; } = null!;

    public string Text { get => Label.Text; set => Label.Text = value; }

    /// <summary>Enlarges the icon for a moment, to show that the player has got more.</summary>
    public void Beat()
    {
        var icon = Icon.Object;
        World.Tweens.Kill(Icon);
        World.Tweens.FromTo(Icon, 1, scale => icon.LocalScale = new Vector3(scale), 1.2f, Theme.CountSeconds).Ease(Ease.Flash(2));
    }

    /// <summary>Lets the number blink in red, to show that the player has too little.</summary>
    public void Blink() =>
        World.Tweens.To(this, () => Theme.White, color => Label.Color = color, Theme.Red, Theme.CountSeconds).Ease(Ease.Flash(4));
}
