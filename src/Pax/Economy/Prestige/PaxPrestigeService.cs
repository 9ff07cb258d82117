using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Pax.Game.Audio;

namespace Torvane.Pax.Economy;

public interface IPrestigeService
{
    /// <summary>Number of stars that the player has earned by furnishing rooms.</summary>
    int CurrentPrestige { get; }

    /// <summary>Adds a star, and saves the game. Called once the server has granted a prize for furniture.</summary>
    void AddStar();
}

/// <summary>Counts the player's stars in <see cref="StatisticsSystem"/>, and finds the rank that belongs to them.</summary>
public sealed class PaxPrestigeService(
    StatisticsSystem statistics, PaxGameStaticModel data, World world, ISoundService sounds, GameSystem game)
    : IPrestigeService
{
    /// <summary>Name under which <see cref="StatisticsSystem"/> counts the player's stars.</summary>
    public const string BonusName = "GLOBAL_PRESTIGE";

    private bool _hasLoggedMissingRank;

    public int CurrentPrestige => (int)MathF.Floor(statistics.GetFloat(BonusName));

    public void AddStar()
    {
        statistics.AddFloat(BonusName, 1);
        sounds.PlaySound(PaxSounds.PRESTIGE_STAR);
        game.SaveGame();
    }

    /// <summary>
    /// The rank for the player's number of stars. It decides how many clients come, and how many coins the gifts of <see cref="PaxVipService"/>
    /// contain. If the tables have no rank for this number, logs an error once and returns the nearest rank.
    /// </summary>
    public PrestigeRankStaticModel GetCurrentRank()
    {
        var stars = CurrentPrestige;
        var nearestRank = new PrestigeRankStaticModel();
        var smallestDistance = int.MaxValue;
        foreach (var rank in data.prestigeRanks.Values)
        {
            if (rank.range is not [var lowest, var highest]) continue;
            if (lowest <= stars && stars <= highest) return rank;
            var distance = Math.Max(lowest - stars, stars - highest);
            if (distance >= smallestDistance) continue;
            nearestRank = rank;
            smallestDistance = distance;
        }
        if (!_hasLoggedMissingRank) world.Log.Error($"prestigeRanks has no rank for {stars} stars, so {nearestRank.id} is used");
        _hasLoggedMissingRank = true;
        return nearestRank;
    }

    /// <summary>The rank after the present one, whose id has the next number. Null at the last rank. This game doesn't use it.</summary>
    public PrestigeRankStaticModel? GetNextRank() =>
        GetCurrentRank().id.Split('_') is [var name, var number] && int.TryParse(number, out var rank)
            ? data.GetPrestigeRank($"{name}_{rank + 1}") : null;
}
