using System.Numerics;
using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// How much of a level's furniture is there. A star on the way is a prize: it shines once it is reached. What comes with it stands
/// below until then.
/// </summary>
public sealed class LevelProgressWidget : Component
{
    private const float StarSize = 30;

    private ProgressBar _progress = null!;
    private Repeated<Picture> _stars = null!;
    private Repeated<Label> _prizes = null!;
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
        if (improvements.CurrentTier is not { staticModel: var tier }) return;
        _prizes.Show([.. Enumerable.Range(0, tier.progressPrizes.Length)], (prize, place) =>
        {
            var at = tier.progressPrizes[place];
            prize.At(new Vector2(at, 0.5f), new Vector2(at < 1 ? 0.5f : 1, 0.5f), StarSize * (1 - at));
            prize.Text = improvements.Progress >= at ? "" : $"<sprite name={IconOf(tier.prizeResource[place])}> {tier.prize[place]}";
        });
    }

    private static string IconOf(string resource) =>
        resource == CurrencyService.GEMS_CURRENCY ? "gem"
        : resource.StartsWith("consumable_", StringComparison.Ordinal) ? $"icon_{resource.ToLowerInvariant()}" : resource;

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _progress = ui.Progress("FurnitureProgress", "gold").High(20);
        _prizes = new Repeated<Label>(ui.Row().High(14), static (row, _) => row.Label("Prize", TextStyle.Caption).Size(90, 14));
        _stars = new Repeated<Picture>(_progress, static (ui, _) => ui.Icon("star-empty", StarSize));
    }
}
