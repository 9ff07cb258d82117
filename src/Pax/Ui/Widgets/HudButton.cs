using Pax.Engine;

namespace Torvane.UI;

/// <summary>A square button over the city: a picture, its name below, and what is new or running.</summary>
public class HudButton : ButtonBase
{
    public Badge Badge { get; set; } = null!;
    public Label Timer { get; set; } = null!;

    /// <summary>Over the picture's foot; empty for none.</summary>
    public string TimeLeft
    {
        get => Timer.Text;
        set
        {
            Timer.Text = value;
            Timer.Object.Parent!.ActiveSelf = value != "";
        }
    }
}
