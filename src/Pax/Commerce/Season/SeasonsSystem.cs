using Pax.Engine;

namespace Torvane.Pax.Commerce;

/// <summary>The seasons of the tables, one after the other. There is always one that waits or runs, until all are played.</summary>
public sealed class SeasonsSystem(
    PaxGameStaticModel data, Services services, World world, PaxSeasonResetService reset, PaxSeasonCaseService cases)
    : ISeasonsSystem
{
    [Inject] private readonly ISeasonSystemEventsListener _listener = null!;

    public SeasonController? CurrentSeason { get; private set; }
    public SeasonModel? LastCompletedSeason { get; private set; }
    public int CompletedSeasons { get; private set; }
    public int LastSeasonEndTimestamp { get; private set; }
    public bool HasSeason => CurrentSeason is not null;
    public bool IsSeasonActive => CurrentSeason is { IsActive: true };

    /// <summary>Without the rows that are there only for trials at the server.</summary>
    private List<SeasonStaticModel> Rows => [.. data.seasons.Values.Where(row => !row.serverTestSeason)];

    public void Tick() => CurrentSeason?.Tick();

    /// <summary>Everything about it is over by the time that others hear of it, for they save.</summary>
    internal void FinishCurrentSeason()
    {
        if (CurrentSeason is not { } season) return;
        LastCompletedSeason = season.Model;
        LastSeasonEndTimestamp = season.Model.EndTimestamp;
        CompletedSeasons++;
        reset.ResetSeasonData();
        CreateCurrentSeason();
        _listener.OnSeasonFinished(season);
    }

    /// <summary>
    /// A season goes on wherever its row lies by now. If that is gone, so is the season, with all that it brought, and the next one
    /// waits.
    /// </summary>
    public void LoadPersistentData(SeasonsSystemPersistentModel record)
    {
        CompletedSeasons = record.completedSeasons;
        LastSeasonEndTimestamp = record.lastSeasonEndTimestamp;
        var place = Rows.FindIndex(row => row.id == record.currentSeason?.id);
        if (place >= 0) CompletedSeasons = place;
        CreateCurrentSeason();
        if (place >= 0) CurrentSeason!.LoadPersistentData(record.currentSeason!);
        if (record.currentSeason is not { startTimestamp: > 0 }) return;
        if (place < 0) reset.ResetSeasonData();
        else if (!cases.IsCaseActive) cases.CreateCase(CurrentSeason!.Model.StaticModel.caseId); // A room that isn't built isn't saved.
    }

    public SeasonsSystemPersistentModel GeneratePersistentData() => new()
    {
        currentSeason = CurrentSeason?.GeneratePersistentData(), completedSeasons = CompletedSeasons,
        lastSeasonEndTimestamp = LastSeasonEndTimestamp,
    };

    private void CreateCurrentSeason()
    {
        CurrentSeason = Rows.ElementAtOrDefault(CompletedSeasons) is { } row ? new SeasonController(new SeasonModel(row)) : null;
        if (CurrentSeason is null) return;
        services.Fill(CurrentSeason);
        foreach (var (place, isCalledPremium) in CurrentSeason.Model.StaticModel.isPremiumPrize.Index())
            if (SeasonPrizeModel.FindFault(place, isCalledPremium) is { } fault) world.Log.Error($"{CurrentSeason.Id}, prize {place}: {fault}");
    }
}
