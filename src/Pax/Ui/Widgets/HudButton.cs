using System.Numerics;
using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;

namespace Torvane.UI;

/// <summary>A square button over the city: a picture, its name below, and what is new or running.</summary>
public class HudButton : ButtonBase
{
    private const float SpringSeconds = 0.3f;
    private static readonly Color s_green = Color.Hex("#A8E6BC");

    private int _secondsLeft;
    private bool? _isThere;

    public Picture Icon { get; set; } = null!;
    public Badge Badge { get; set; } = null!;
    public Label Timer { get; set; } = null!;

    /// <summary>The name below the button.</summary>
    public Label Title { get; set; } = null!;

    /// <summary>On a green ground: what it stands for is connected, or done.</summary>
    public bool IsOn
    {
        get;
        set
        {
            if (value == field) return;
            field = value;
            SetColorBackground(value ? s_green : Color.White);
        }
    }

    /// <summary>The number that stands in the button's name.</summary>
    public int Figure
    {
        set
        {
            var name = Title.Object.Need<TextLocalize>();
            if (name.arguments is [int shown] && shown == value) return;
            name.arguments = [value];
            name.Localize();
        }
    }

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

    /// <summary>Springs up, so that nobody misses it, and goes the same way. The last call counts. True when it has just come.</summary>
    public bool Spring(bool isThere)
    {
        if (isThere == _isThere) return false;
        World.Tweens.Kill(this);
        if (isThere || _isThere is null) Object.ActiveSelf = isThere;
        if (isThere) Object.LocalScale = Vector3.Zero;
        _isThere = isThere;
        World.Tweens.To(this, () => Object.LocalScale.X, scale => Object.LocalScale = new Vector3(scale), isThere ? 1 : 0, SpringSeconds)
            .Ease(isThere ? Ease.BackOut : Ease.BackIn).OnComplete(() => Object.ActiveSelf = isThere);
        return isThere;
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
