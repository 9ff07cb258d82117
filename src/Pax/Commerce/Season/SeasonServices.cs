using Pax.Engine;
using Torvane.Online;
using Torvane.Pax.Utils;

namespace Torvane.Pax.Commerce;

/// <summary>
/// Checks the conditions for the start of a season. In this game no season ever starts, so <see cref="CanStartSeason"/> is always false.
/// </summary>
public sealed class PaxSeasonStartConditionsService(IZonesSystem zones, ServerTimeController serverTime, ISeasonsSystem seasons)
{
    public const int ONE_DAY_IN_SECONDS = TimeUtils.SECONDS_IN_DAY;

    public bool CanStartSeason(SeasonController season) => false;

    /// <summary>Whether enough days have passed since the end of the last season. True if no season has ended since the game was started.</summary>
    public bool HasPassedEnoughTimeSinceLastSeason(SeasonController season)
    {
        if (seasons.LastCompletedSeason is not { } last) return true;
        var today = ConvertToDayTimestamp(serverTime.GetServerTimestamp());
        return today >= ConvertToDayTimestamp(last.EndTimestamp) + season.Model.StaticModel.requiredDaysSinceLastSeason;
    }

    /// <summary>Whether the room that the season requires has the required level. True if it requires none.</summary>
    public bool IsZoneRequirementComplete(SeasonController season)
    {
        var row = season.Model.StaticModel;
        return row.requiredZone == "" || zones.Find(row.requiredZone)?.model.level >= row.requiredZoneLevel;
    }

    /// <summary>Converts seconds since 1970 to whole days since 1970.</summary>
    public static int ConvertToDayTimestamp(int timestamp) => TimeUtils.ConvertToDayTimestamp(timestamp);
}

/// <summary>Computes the factor on season points: the bonus of the hired helpers, but at least 1.</summary>
public sealed class PaxSeasonPointsMultiplierService(IManagerMultipliersService helpers)
{
    public float GetPointsMultiplier() => Math.Max(1, helpers.GetTotalSeasonPointsMultiplier());
}

/// <summary>Creates the case that a season is about, and finds it again. The case is assigned to the meeting room.</summary>
public sealed class PaxSeasonCaseService(IZonesSystem zones, PaxCasesSystem cases, World world)
{
    public PaxSpecialCaseController? GetActiveCase() => Room?.AssignedCase;
    public bool IsCaseActive => GetActiveCase() is not null;

    public void CreateCase(string caseId)
    {
        if (Room is { } room && cases.CreateSpecialCase(caseId) is { } special) room.AssignCase(special);
        else world.Log.Error($"#MeetingRoomShortcuts failed to assign {caseId} to {Room}");
    }

    /// <summary>The meeting room, whether or not it is built.</summary>
    private MeetingRoomController? Room => zones.FindFirst<MeetingRoomController>(_ => true);
}

/// <summary>Cleans up after a season: ends its case, and dismisses its helpers.</summary>
public sealed class PaxSeasonResetService(IZonesSystem zones, PaxGameStaticModel data, IManagerService helpers)
{
    public void ResetSeasonData()
    {
        zones.FindFirst<MeetingRoomController>(_ => true)?.CancelCurrentCase();
        foreach (var helper in data.managers.Values)
            if (helper.isSeasonal) helpers.FireManager(helper.id);
    }
}

public sealed class PaxSeasonAnalyticsService(IPaxAnalyticsService analytics, ISessionService sessions, ServerTimeController serverTime)
{
    [Inject] private readonly SeasonUIAdapter _ui = null!;

    public void SendSeasonStartedAnalytic(SeasonModel season) =>
        analytics.SendPaxEvent("START", CategoriesOf(season), sessions.GetDaysSinceFirstSession());
    public void SendSeasonLevelUpAnalytic(SeasonController season) => Send(season, $"{_ui.GetCurrentLevel():00}", "LevelReached");
    public void SendPrizeClaimedAnalytic(SeasonController season, int prizeIndex) => Send(season, $"{prizeIndex:00}", "RewardClaimed");
    public void SendSeasonFinishedAnalytic(SeasonController season) =>
        Send(season, season.CompletedSuccessfully ? "FINISHED_VICTORY" : "FINISHED_FAIL");

    public int GetHoursSinceSeasonBegun(SeasonController season) =>
        Math.Max(0, serverTime.GetServerTimestamp() - season.Model.StartTimestamp) / TimeUtils.SECONDS_IN_HOUR;

    private void Send(SeasonController season, string name, params string[] furtherCategories) =>
        analytics.SendPaxEvent(name, [.. CategoriesOf(season.Model), .. furtherCategories], GetHoursSinceSeasonBegun(season));
    private static string[] CategoriesOf(SeasonModel season) => ["Season", season.StaticModel.id];
}
