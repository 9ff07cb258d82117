using Pax.Engine;
using Torvane.Online;
using Torvane.Pax.Utils;

namespace Torvane.Pax.Commerce;

/// <summary>When a season may begin: never by itself. What its row asks for is known all the same.</summary>
public sealed class PaxSeasonStartConditionsService(IZonesSystem zones, ServerTimeController serverTime, ISeasonsSystem seasons)
{
    public const int ONE_DAY_IN_SECONDS = TimeUtils.SECONDS_IN_DAY;

    public bool CanStartSeason(SeasonController season) => false;

    /// <summary>Whole days after the season before.</summary>
    public bool HasPassedEnoughTimeSinceLastSeason(SeasonController season) => seasons.LastCompletedSeason is not { } last
        || ConvertToDayTimestamp(serverTime.GetServerTimestamp())
            >= ConvertToDayTimestamp(last.EndTimestamp) + season.Model.StaticModel.requiredDaysSinceLastSeason;

    public bool IsZoneRequirementComplete(SeasonController season) => season.Model.StaticModel is var row
        && (row.requiredZone == "" || zones.Find(row.requiredZone)?.model.level >= row.requiredZoneLevel);

    public static int ConvertToDayTimestamp(int timestamp) => TimeUtils.ConvertToDayTimestamp(timestamp);
}

/// <summary>Points count once, or as often as the season's helpers count them.</summary>
public sealed class PaxSeasonPointsMultiplierService(IManagerMultipliersService helpers)
{
    public float GetPointsMultiplier() => Math.Max(1, helpers.GetTotalSeasonPointsMultiplier());
}

/// <summary>The case that a season is about lies in the meeting room.</summary>
public sealed class PaxSeasonCaseService(IZonesSystem zones, PaxCasesSystem cases, World world)
{
    public PaxSpecialCaseController? GetActiveCase() => Room?.AssignedCase;
    public bool IsCaseActive => GetActiveCase() is not null;

    /// <summary>Without a room, or without a case, the season begins all the same.</summary>
    public void CreateCase(string caseId)
    {
        if (Room is { } room && cases.CreateSpecialCase(caseId) is { } special) room.AssignCase(special);
        else world.Log.Error($"#MeetingRoomShortcuts failed to assign {caseId} to {Room}");
    }

    /// <summary>Built or not.</summary>
    private MeetingRoomController? Room => zones.FindFirst<MeetingRoomController>(_ => true);
}

/// <summary>Takes out of the practice what came for a season only.</summary>
public sealed class PaxSeasonResetService(IZonesSystem zones, PaxGameStaticModel data, IManagerService helpers)
{
    public void ResetSeasonData()
    {
        zones.FindFirst<MeetingRoomController>(_ => true)?.CancelCurrentCase();
        foreach (var helper in data.managers.Values)
            if (helper.isSeasonal) helpers.FireManager(helper.id);
    }
}

/// <summary>What is reported of seasons.</summary>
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

    private void Send(SeasonController season, string name, params string[] more) =>
        analytics.SendPaxEvent(name, [.. CategoriesOf(season.Model), .. more], GetHoursSinceSeasonBegun(season));
    private static string[] CategoriesOf(SeasonModel season) => ["Season", season.StaticModel.id];
}
