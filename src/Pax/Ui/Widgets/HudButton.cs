using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.UI;

/// <summary>A square button over the city: a picture, its name below, and what is new or running.</summary>
public class HudButton : ButtonBase
{
    private int _secondsLeft;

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

    /// <summary>Written anew when the second changes.</summary>
    public void ShowTimeLeft(float seconds)
    {
        var whole = (int)MathF.Ceiling(Math.Max(0, seconds));
        if (whole == _secondsLeft) return;
        _secondsLeft = whole;
        TimeLeft = whole == 0 ? "" : whole.ToCronometer(TIME_UNIT.SECOND, whole < 3600 ? TIME_UNIT.MINUTE : TIME_UNIT.HOUR);
    }
}
