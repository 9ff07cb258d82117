using Pax.Engine;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>How long the builders still need, over their site.</summary>
public sealed class PaxZoneBuildJobView : WorldSign, IZoneBuildJobView
{
    private ProgressBar _progress = null!;
    private int _seconds = -1;

    public static void Build(SceneObject sign) => Compose<PaxZoneBuildJobView>(sign, 124, 24, ui =>
        Layout.Put(ui.Progress("Progress", "blue").Fill(), ui.Icon("builder", 32).At(Points.Left, Points.Middle)))
            ._progress = sign.GetBelow<ProgressBar>(inactive: true)!;

    public void BindTo(ZoneController zone)
    {
        _seconds = -1;
        Follow((zone as PaxZoneController)?.View?.BuildPoint);
        Show();
    }

    public void ShowSpeed(int speedLevel) { }
    public void ShowProgress(float progress) => _progress.Value = progress;

    /// <summary>Written anew each second, not in every frame.</summary>
    public void ShowRemainingTime(float seconds)
    {
        var whole = (int)MathF.Ceiling(seconds);
        if (whole == _seconds) return;
        _seconds = whole;
        _progress.Label.Text = whole.ToShortReadableTime(World.Texts, 3, TIME_UNIT.SECOND, TIME_UNIT.DAY);
    }
}
