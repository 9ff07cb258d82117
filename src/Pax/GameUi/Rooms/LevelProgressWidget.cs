using System.Numerics;
using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Core.Game.Utils.ExtensionMethods;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>
/// How much of a level's furniture is there, in figures where there is nothing to win. A star on the way is a prize: it shines once it
/// is reached. What comes with it stands below until then. The first time it shines it sparkles. Only a finished room has a full bar.
/// </summary>
public sealed class LevelProgressWidget : Component, IFrame
{
    private const float StarSize = 30;

    private ProgressBar _progress = null!;
    private Picture _flash = null!;
    private Repeated<Picture> _stars = null!;
    private Repeated<Label> _prizes = null!;
    private Component _prizeRow = null!, _complete = null!;
    private PaxZoneImprovementSubController? _improvements;
    private float _shown;
    private bool _mayHaveNewStars;

    [Inject] private readonly ISoundService _sounds = null!;

    public void SetData(PaxZoneImprovementSubController improvements)
    {
        if (_improvements != improvements) _progress.Value = improvements.Progress;
        else if (_shown != improvements.Progress) GoOn(hasGrown: _shown < improvements.Progress, improvements.Progress);
        _improvements = improvements;
        _shown = improvements.Progress;
        _mayHaveNewStars = true;
        _stars.Show(improvements.GetProgressPrizes(), (star, at) =>
        {
            star.At(new Vector2(at, 0.5f), new Vector2(at, 0.5f), at < 1 ? StarSize / 2 : 0);
            star.Image = improvements.Progress >= at ? "star" : "star-empty";
        });
        if (improvements.CurrentTier is not { staticModel: var tier }) return;
        var hasPrizes = tier.progressPrizes.Length > 0;
        _complete.Object.ActiveSelf = improvements.Progress >= 1;
        _prizeRow.Object.ActiveSelf = hasPrizes && improvements.Progress < 1;
        _progress.Label.Text = hasPrizes ? "" : improvements.Progress.ToDotSeparated("P0");
        _prizes.Show([.. Enumerable.Range(0, tier.progressPrizes.Length)], (prize, place) =>
        {
            var at = tier.progressPrizes[place];
            // Below its star; where the next one is near, it ends there.
            const float near = 0.3f;
            var isNearNext = at + near > (place + 1 < tier.progressPrizes.Length ? tier.progressPrizes[place + 1] : 1);
            prize.At(new Vector2(at, 0.5f), new Vector2(isNearNext ? 1 : 0.5f, 0.5f), at < 1 ? StarSize / 3 : 0);
            prize.Align = isNearNext ? TextAlign.Right : TextAlign.Center;
            prize.Text = improvements.Progress >= at ? ""
                : $"<sprite name={IconOf(tier.prizeResource[place])}> {tier.prize[place].ToDotSeparated("N0")}";
        });
    }

    /// <summary>Each new star sparkles once on each machine, as soon as it can be seen.</summary>
    public void OnFrame(float seconds)
    {
        if (!_mayHaveNewStars || _improvements?.CurrentTier is not { staticModel: var tier }) return;
        _mayHaveNewStars = false;
        for (var place = 0; place < _stars.Count; place++)
            if (_improvements.Progress >= tier.progressPrizes[place] && World.Preferences.GetInt($"{tier.id}_{place}") == 0)
            {
                World.Preferences.Set($"{tier.id}_{place}", 1);
                Sparkle(_stars[place].Object);
            }
    }

    private void GoOn(bool hasGrown, float progress)
    {
        _progress.FillTo(progress);
        if (!hasGrown) return;
        const float brightness = 0.65f, seconds = 0.2f;
        _sounds.PlaySound(Sounds.Count);
        World.Tweens.Kill(this);
        World.Tweens.FromTo(this, 0, alpha => _flash.Color = Color.White.Fade(alpha), brightness, seconds).Ease(Ease.Flash(2));
    }

    private void Sparkle(SceneObject star)
    {
        star.GetBelow<Particles>()!.Play();
        star.Beat(1.5f, 2 * Theme.BadgeSeconds);
    }

    private static string IconOf(string resource) =>
        resource == CurrencyService.GEMS_CURRENCY ? "gem"
        : resource.StartsWith("consumable_", StringComparison.Ordinal) ? $"icon_{resource.ToLowerInvariant()}" : resource;

    protected override void OnCreated()
    {
        var ui = new Layout(Object);
        _progress = Layout.Put(ui.Progress("FurnitureProgress", "gold").High(20), _flash = ui.Picture("plain", 0, 0).Inset(3));
        _flash.Color = Color.Clear;
        _prizes = new Repeated<Label>(_prizeRow = ui.Row().High(14), static (row, _) => row.Label("Prize", TextStyle.Caption).Size(90, 14));
        _complete = ui.Text("UI_MAX_LEVEL", TextStyle.Second);
        _stars = new Repeated<Picture>(_progress, static (bar, _) =>
        {
            var star = bar.Icon("star-empty", StarSize);
            Layout.AddSparkles(star);
            return star;
        });
    }
}
