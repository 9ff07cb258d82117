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

    /// <summary>At once, unless it is on its way there.</summary>
    public void Refresh()
    {
        var now = _reputation.GetReputationLevel();
        if (_shown == now) return;
        _shown = now;
        World.Tweens.Kill(this);
        Write(now.level);
        Bar.Value = now.normalizedProgress;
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
            var (shown, isFirst, isLast) = (level, level == from.level, level == now.level);
            var (start, end) = (isFirst ? from.normalizedProgress : 0, isLast ? now.normalizedProgress : 1);
            var seconds = Math.Abs(end - start) * SecondsOfFullBar;
            sequence.Append(() => Write(shown)).Append(World.Tweens.FromTo(null, start, value => Bar.Value = value, end, seconds)
                .Ease(isFirst && isLast ? Ease.BackOut : isFirst ? Ease.CubicIn : isLast ? Ease.CubicOut : Ease.Linear));
        }
    }

    private void Write(int level) => Bar.Label.Localize("UI_LEVEL_SHORT", "", level + 1);
}
