using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>Below Poppy's picture: how well the practice is known. Each level fills by itself, however much comes at once.</summary>
public sealed class ReputationWidget : Component
{
    private const float SecondsOfFullBar = 1;

    private ReputationLevel? _shown;

    [Inject] private readonly IReputationSystem _reputation = null!;

    public ProgressBar Bar { get; set; } = null!;

    /// <summary>How many of this level's stars are there.</summary>
    public Label Stars { get; set; } = null!;

    /// <summary>Shows the reputation at once, unless the bar is on its way there already.</summary>
    public void Refresh()
    {
        var now = _reputation.GetReputationLevel();
        if (_shown == now) return;
        _shown = now;
        World.Tweens.Kill(this);
        Write(now.level);
        Bar.Value = now.normalizedProgress;
        WriteStars(now.level, now.localProgressAmount);
    }

    protected override void OnCreated()
    {
        _reputation.LevelChanged += GrowTo;
        _reputation.ProgressChanged += GrowTo;
    }

    private void GrowTo(ReputationLevel now)
    {
        if (_shown is not { } from || now.level < from.level) return;
        _shown = now;
        World.Tweens.Kill(this);
        var sequence = World.Tweens.Sequence(this);
        for (var level = from.level; level <= now.level; level++)
        {
            var shown = level;
            var isFirst = level == from.level;
            var isLast = level == now.level;
            var start = isFirst ? from.normalizedProgress : 0;
            var end = isLast ? now.normalizedProgress : 1;
            var starsBefore = isFirst ? from.localProgressAmount : 0;
            var starsThen = isLast ? now.localProgressAmount : _reputation.GetRequiredAmount(level);
            var seconds = Math.Abs(end - start) * SecondsOfFullBar;
            sequence.Append(() => Write(shown)).Append(() => WriteStars(shown, starsBefore))
                .Append(World.Tweens.FromTo(null, start, value => Bar.Value = value, end, seconds)
                    .Ease(isFirst && isLast ? Ease.BackOut : isFirst ? Ease.CubicIn : isLast ? Ease.CubicOut : Ease.Linear))
                .Append(World.Tweens.FromTo(null, starsBefore, stars => WriteStars(shown, (int)MathF.Round(stars)), starsThen, seconds));
        }
    }

    private void Write(int level) => Bar.Label.Localize("UI_LEVEL_SHORT", "", level + 1);

    private void WriteStars(int level, int stars)
    {
        if (_reputation.GetReputationLevel().level == _reputation.MaxLevel) Stars.Localize("UI_MAX");
        else Stars.Text = $"<sprite name=star> {stars}/{_reputation.GetRequiredAmount(level)}";
    }
}
