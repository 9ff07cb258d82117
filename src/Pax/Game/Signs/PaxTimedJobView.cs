using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Game;

/// <summary>How far somebody's work is, over his head.</summary>
public sealed class PaxTimedJobView : WorldSign, ITimedJobView
{
    private static readonly Vector3 s_overHead = new(0, 1.55f, 0);

    private ProgressBar _gauge = null!;

    public Vector3 Position
    {
        get => Object.Position - s_overHead;
        set
        {
            if (Position != value) Object.Position = value + s_overHead;
        }
    }

    public static void Build(SceneObject sign)
    {
        var view = Compose<PaxTimedJobView>(sign, 54, 14, ui => ui.Progress("Gauge", height: 14).Fill());
        view._gauge = sign.GetBelow<ProgressBar>(inactive: true)!;
        view.Rank = SignRank.Passing;
    }

    public void ShowStart()
    {
        _gauge.Value = 0;
        Show();
    }

    public void ShowProgress(float progress) => _gauge.Value = progress;

    public void ShowFinish()
    {
        _gauge.Value = 1;
        Hide();
    }
}
