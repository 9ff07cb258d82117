using Pax.Engine;

namespace Torvane.UI;

/// <summary>A bar that is filled up to a share, with a text over it.</summary>
public sealed class ProgressBar : Component
{
    public Picture Bar { get; set; } = null!;
    public Label Label { get; set; } = null!;

    /// <summary>The filled share, from 0 to 1. Setting it changes the bar at once.</summary>
    public float Value { get => Bar.Fill; set => Bar.Fill = value; }

    /// <summary>Changes the filled share with an animation.</summary>
    public void FillTo(float value)
    {
        World.Tweens.Kill(Bar);
        Bar.FillTo(value, Theme.FillSeconds);
    }
}
