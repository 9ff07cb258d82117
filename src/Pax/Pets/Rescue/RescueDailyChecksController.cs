using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Pets;

/// <summary>
/// Limits how many strays come into empty slots in a day. The count also starts again when <see cref="PetDraftSystem"/> replaces the strays because
/// their time is up. Also counts the watched videos, but their limit has no effect in this game: <see cref="PetDraftSystem"/> has its own.
/// </summary>
public sealed class RescueDailyChecksController(
    PaxGameStaticModel data, PaxBonusesService bonuses, IReputationSystem reputation, IGlobalsSystem globals, ISessionService sessions)
{
    private int _straysOfferedToday, _dailyVideoCount, _lastDayChecked;

    public int MaximumDailyVideoRefreshes => globals.GetInt(RESCUE_DAILY_REFRESH_VIDEOS);

    public int VideosLeft
    {
        get
        {
            ResetOnNewDay();
            return MaximumDailyVideoRefreshes - _dailyVideoCount;
        }
    }

    /// <summary>Counts one more stray for today and returns true. Returns false, and counts nothing, if today's limit is reached.</summary>
    public bool AreDailyReportsLeft()
    {
        ResetOnNewDay();
        if (_straysOfferedToday >= MaximumReportsForToday) return false;
        _straysOfferedToday++;
        return true;
    }

    /// <summary>Counts one more watched video for today and returns true. Returns false if today's limit is reached.</summary>
    public bool TryWatchVideo()
    {
        if (VideosLeft <= 0) return false;
        _dailyVideoCount++;
        return true;
    }

    public void Reset()
    {
        _straysOfferedToday = 0;
        _dailyVideoCount = 0;
    }

    public RescueDailyChecksSaveModel GenerateSaveModel() =>
        new() { DailyReportCount = _straysOfferedToday, DailyVideosCount = _dailyVideoCount, LastDayChecked = _lastDayChecked };

    public void Load(RescueDailyChecksSaveModel save)
    {
        _straysOfferedToday = save.DailyReportCount;
        _dailyVideoCount = save.DailyVideosCount;
        _lastDayChecked = save.LastDayChecked;
    }

    private int MaximumReportsForToday
    {
        get
        {
            var maximumOfLevels = data.GetReputationModel()?.maximumDailyRescues ?? [];
            var maximum = maximumOfLevels is []
                ? 0 : maximumOfLevels[Math.Clamp(reputation.GetReputationLevel().level, 0, maximumOfLevels.Length - 1)];
            return maximum + bonuses.GetRescueReportsBonus();
        }
    }

    private void ResetOnNewDay()
    {
        var today = sessions.GetDaysSinceFirstSession();
        if (_lastDayChecked >= today) return;
        _lastDayChecked = today;
        Reset();
    }
}
