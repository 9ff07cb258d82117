using Pax.Engine;

namespace Torvane.UI;

/// <summary>How far something is, as a filled bar with a text over it.</summary>
public sealed class ProgressBar : Component
{
    public Picture Bar { get; set; } = null!;
    public Label Label { get; set; } = null!;

    /// <summary>From 0 to 1, at once.</summary>
    public float Value { get => Bar.Fill; set => Bar.Fill = value; }

    public void FillTo(float value)
    {
        World.Tweens.Kill(Bar);
        Bar.FillTo(value, Theme.FillSeconds);
    }
}
