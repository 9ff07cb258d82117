using Pax.Engine;
using Torvane.Core.Game.Utils;

namespace Torvane.Pax.Economy;

/// <summary>
/// How much of a wait a video takes off, how many there are for one wait, and how long the next one lets the player wait. Pauses
/// end by the server's clock, so they also end while the game is closed.
/// </summary>
public sealed class ProgressTimeReducerSystem(PaxGameStaticModel data, ITimeProvider time, World world)
    : IProgressTimeReducerSystem
{
    private ProgressTimeReducerPersistentData _saved = new();

    public int GetReductionTime(int timeRemaining) => FindTier(timeRemaining)?.timeReduction ?? 0;
    public int GetRemainingCooldown(string progressId) =>
        Math.Max(0, _saved.cooldownEnds.GetValueOrDefault(progressId) - time.Time);
    public int GetAdsLimit(int maxProgressTime) => FindTier(maxProgressTime)?.adsPerProgressLimit ?? 0;
    public int GetRemainingAds(string progressId, int maxProgressTime) =>
        GetAdsLimit(maxProgressTime) - _saved.adsWatched.GetValueOrDefault(progressId);

    public void Renew(string progressId)
    {
        _saved.adsWatched.Remove(progressId);
        _saved.cooldownEnds.Remove(progressId);
    }

    public void StartCooldown(string progressId, int maxProgressTime)
    {
        if (GetRemainingCooldown(progressId) > 0 || GetRemainingAds(progressId, maxProgressTime) < 1)
        {
            world.Log.Error($"No video is due for {progressId}");
            return;
        }
        _saved.cooldownEnds[progressId] = time.Time + FindTier(maxProgressTime)!.cooldown;
        _saved.adsWatched[progressId] = _saved.adsWatched.GetValueOrDefault(progressId) + 1;
    }

    /// <summary>A skill has let time leap ahead of the server's clock.</summary>
    public void Leap(float seconds)
    {
        foreach (var pause in _saved.cooldownEnds.Keys.ToList()) _saved.cooldownEnds[pause] -= (int)seconds;
    }

    public ProgressTimeReducerPersistentData GeneratePersistentData() => new()
    {
        adsWatched = new(_saved.adsWatched),
        cooldownEnds = _saved.cooldownEnds.Where(pause => pause.Value > time.Time).ToDictionary(),
    };

    /// <summary>Without pauses longer than there are: somebody has set the clock back.</summary>
    public void LoadPersistentData(ProgressTimeReducerPersistentData record)
    {
        var longest = data.progressTimeReductionTiers.Values.Select(tier => tier.cooldown).DefaultIfEmpty().Max();
        _saved = new()
        {
            adsWatched = new(record.adsWatched),
            cooldownEnds = record.cooldownEnds.Where(pause => pause.Value - time.Time <= longest).ToDictionary(),
        };
    }

    private ProgressTimeReductionTierStaticModel? FindTier(int seconds)
    {
        foreach (var tier in data.progressTimeReductionTiers.Values)
            if (tier.minTime <= seconds && seconds < tier.maxTime) return tier;
        return null;
    }
}

/// <summary>The videos watched for less waiting, as they are saved, by what was waited for.</summary>
public sealed class ProgressTimeReducerPersistentData
{
    public Dictionary<string, int> adsWatched = [];

    /// <summary>In seconds of the server's clock.</summary>
    public Dictionary<string, int> cooldownEnds = [];
}
