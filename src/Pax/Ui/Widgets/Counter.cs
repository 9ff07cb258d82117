using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>How much the player has of something. Its icon beats when more comes.</summary>
public sealed class Counter : Component
{
    public Picture Icon { get; set; } = null!;
    public Label Label { get; set; } = null!;

    public string Text { get => Label.Text; set => Label.Text = value; }

    public void Beat()
    {
        var icon = Icon.Object;
        World.Tweens.Kill(Icon);
        World.Tweens.FromTo(Icon, 1, scale => icon.LocalScale = new Vector3(scale), 1.2f, Theme.CountSeconds).Ease(Ease.Flash(2));
    }

    /// <summary>Turns the number red for a moment: the player has too little of it.</summary>
    public void Blink() =>
        World.Tweens.To(this, () => Theme.White, color => Label.Color = color, Theme.Red, Theme.CountSeconds).Ease(Ease.Flash(4));
}
