using Pax.Engine;

namespace Torvane.Pax.Commerce;

/// <summary>Plays the seasons of seasons.json one after the other. When one is finished, the next becomes current, but doesn't start yet.</summary>
public sealed class SeasonsSystem(
    PaxGameStaticModel data, Services services, World world, PaxSeasonResetService reset, PaxSeasonCaseService cases)
    : ISeasonsSystem
{
    [Inject] private readonly ISeasonSystemEventsListener _listener = null!;

    public SeasonController? CurrentSeason { get; private set; }
    public SeasonModel? LastCompletedSeason { get; private set; }
    public int CompletedSeasons { get; private set; }

    /// <summary>The planned end of the last finished season, in seconds of the server's time; 0 if none was finished yet.</summary>
    public int LastSeasonEndTimestamp { get; private set; }
    public bool HasSeason => CurrentSeason is not null;
    public bool IsSeasonActive => CurrentSeason is { IsActive: true };
    private List<SeasonStaticModel> Rows => [.. data.seasons.Values.Where(row => !row.serverTestSeason)];

    public void Tick() => CurrentSeason?.Tick();

    internal void FinishCurrentSeason()
    {
        if (CurrentSeason is not { } season) return;
        LastCompletedSeason = season.Model;
        LastSeasonEndTimestamp = season.Model.EndTimestamp;
        CompletedSeasons++;
        EndCaseAndDismissHelpers();
        MakeNextSeasonCurrent();
        _listener.OnSeasonFinished(season); // Comes last, since it saves the game.
    }

    private void EndCaseAndDismissHelpers() => reset.ResetSeasonData();

    /// <summary>
    /// Continues the saved season, even if its row has moved within seasons.json. If the row is gone, the season's case and helpers are
    /// removed, and the next season becomes current.
    /// </summary>
    public void LoadPersistentData(SeasonsSystemPersistentModel record)
    {
        CompletedSeasons = record.completedSeasons;
        LastSeasonEndTimestamp = record.lastSeasonEndTimestamp;
        var indexOfSavedSeason = Rows.FindIndex(row => row.id == record.currentSeason?.id);
        var isStillInTable = indexOfSavedSeason >= 0;
        if (isStillInTable) CompletedSeasons = indexOfSavedSeason;
        MakeNextSeasonCurrent();
        if (isStillInTable) CurrentSeason!.LoadPersistentData(record.currentSeason!);
        var hadStarted = record.currentSeason is { startTimestamp: > 0 };
        if (!hadStarted) return;
        if (!isStillInTable) EndCaseAndDismissHelpers();
        else if (!cases.IsCaseActive) cases.CreateCase(CurrentSeason!.Model.StaticModel.caseId); // The case isn't saved if its room isn't built.
    }

    public SeasonsSystemPersistentModel GeneratePersistentData() => new()
    {
        currentSeason = CurrentSeason?.GeneratePersistentData(), completedSeasons = CompletedSeasons,
        lastSeasonEndTimestamp = LastSeasonEndTimestamp,
    };

    private void MakeNextSeasonCurrent()
    {
        CurrentSeason = Rows.ElementAtOrDefault(CompletedSeasons) is { } row ? new SeasonController(new SeasonModel(row)) : null;
        if (CurrentSeason is null) return;
        services.Fill(CurrentSeason);
        foreach (var (prizeIndex, isCalledPremium) in CurrentSeason.Model.StaticModel.isPremiumPrize.Index())
            if (SeasonPrizeModel.FindFault(prizeIndex, isCalledPremium) is { } fault)
                world.Log.Error($"seasons.json: is_premium_prize[{prizeIndex}] of {CurrentSeason.Id}: {fault}");
    }
}
