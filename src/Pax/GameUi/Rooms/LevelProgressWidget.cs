using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>How much of a level's furniture is there. A star on the way is a prize: it shines once it is reached.</summary>
public sealed class LevelProgressWidget : Component
{
    private const float StarSize = 30;

    private ProgressBar _progress = null!;
    private Repeated<Picture> _stars = null!;
    private PaxZoneImprovementSubController? _improvements;

    public void SetData(PaxZoneImprovementSubController improvements)
    {
        if (_improvements == improvements) _progress.FillTo(improvements.Progress);
        else _progress.Value = improvements.Progress;
        _improvements = improvements;
        _stars.Show(improvements.GetProgressPrizes(), (star, at) =>
        {
            star.At(new Vector2(at, 0.5f), new Vector2(at, 0.5f), at < 1 ? StarSize / 2 : 4);
            star.Image = improvements.Progress >= at ? "star" : "star-empty";
        });
    }

    protected override void OnCreated()
    {
        _progress = new Layout(Object).Progress("FurnitureProgress", "gold").High(20);
        _stars = new Repeated<Picture>(_progress, static (ui, _) => ui.Icon("star-empty", StarSize));
    }
}
