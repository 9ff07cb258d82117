namespace Torvane.Pax.Commerce;

/// <summary>Knows the season that waits or runs.</summary>
public interface ISeasonsSystem
{
    bool HasSeason { get; }
    bool IsSeasonActive { get; }

    /// <summary>It may still wait to begin. None once all have been played.</summary>
    SeasonController? CurrentSeason { get; }

    /// <summary>Of those that ended since the game began.</summary>
    SeasonModel? LastCompletedSeason { get; }
    int CompletedSeasons { get; }
}

/// <summary>What the rest of the game does about a season.</summary>
public interface ISeasonSystemEventsListener
{
    void OnSeasonStarted(SeasonController season);

    /// <summary>Its time is up. Prizes that were reached still wait.</summary>
    void OnSeasonTimedOut(SeasonController season);

    /// <summary>It is over for good, and the next one is in its place.</summary>
    void OnSeasonFinished(SeasonController season);

    /// <summary>Once for each step that was reached.</summary>
    void OnSeasonLevelUp(SeasonController season);
    void OnPrizeClaimed(SeasonController season, SeasonPrizeModel prize);
    void RefreshSeasonMenu();
}
