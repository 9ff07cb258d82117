using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Pax.Game.Audio;

namespace Torvane.Pax.Economy;

public interface IPrestigeService
{
    /// <summary>In stars.</summary>
    int CurrentPrestige { get; }

    /// <summary>The server has confirmed a prize.</summary>
    void AddStar();
}

/// <summary>The stars that rooms have earned. They lie among the counters.</summary>
public sealed class PaxPrestigeService(
    StatisticsSystem statistics, PaxGameStaticModel data, World world, ISoundService sounds, GameSystem game)
    : IPrestigeService
{
    public const string BonusName = "GLOBAL_PRESTIGE";

    private bool _hasMissedRank;

    public int CurrentPrestige => (int)MathF.Floor(statistics.GetFloat(BonusName));

    public void AddStar()
    {
        statistics.AddFloat(BonusName, 1);
        sounds.PlaySound(PaxSounds.PRESTIGE_STAR);
        game.SaveGame();
    }

    /// <summary>
    /// It says how many clients come, and what visitors of rank give. Beyond all ranks, or between two, the nearest one counts.
    /// </summary>
    public PrestigeRankStaticModel GetCurrentRank()
    {
        var stars = CurrentPrestige;
        var nearest = new PrestigeRankStaticModel();
        var distance = int.MaxValue;
        foreach (var rank in data.prestigeRanks.Values)
        {
            if (rank.range is not [var least, var most]) continue;
            var away = Math.Max(0, Math.Max(least - stars, stars - most));
            if (away < distance)
            {
                nearest = rank;
                distance = away;
            }
            if (away == 0) return rank;
        }
        if (!_hasMissedRank) world.Log.Error($"No rank holds {stars} stars");
        _hasMissedRank = true;
        return nearest;
    }

    /// <summary>Ranks are numbered; nothing comes after the last one.</summary>
    public PrestigeRankStaticModel? GetNextRank() =>
        GetCurrentRank().id.Split('_') is [var name, var number] && int.TryParse(number, out var rank)
            ? data.GetPrestigeRank($"{name}_{rank + 1}") : null;
}
