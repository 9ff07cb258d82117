using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Pets;

/// <summary>How many strays are reported a day, and how many videos bring new ones.</summary>
public sealed class RescueDailyChecksController(
    PaxGameStaticModel data, PaxBonusesService bonuses, IReputationSystem reputation, IGlobalsSystem globals, ISessionService sessions)
{
    private int _dailyReportCount, _dailyVideoCount, _lastDayChecked;

    public int MaximumDailyVideoRefreshes => globals.GetInt(RESCUE_DAILY_REFRESH_VIDEOS);

    public int VideosLeft
    {
        get
        {
            CheckNewDay();
            return MaximumDailyVideoRefreshes - _dailyVideoCount;
        }
    }

    /// <summary>Asking uses one up: after a true there is one less today.</summary>
    public bool AreDailyReportsLeft()
    {
        CheckNewDay();
        if (_dailyReportCount >= MaximumReportsForToday) return false;
        _dailyReportCount++;
        return true;
    }

    public bool TryWatchVideo()
    {
        if (VideosLeft <= 0) return false;
        _dailyVideoCount++;
        return true;
    }

    public void Reset() => _dailyReportCount = _dailyVideoCount = 0;

    public RescueDailyChecksSaveModel GenerateSaveModel() =>
        new() { DailyReportCount = _dailyReportCount, DailyVideosCount = _dailyVideoCount, LastDayChecked = _lastDayChecked };

    public void Load(RescueDailyChecksSaveModel save)
    {
        _dailyReportCount = save.DailyReportCount;
        _dailyVideoCount = save.DailyVideosCount;
        _lastDayChecked = save.LastDayChecked;
    }

    private int MaximumReportsForToday
    {
        get
        {
            var byLevel = data.GetReputationModel()?.maximumDailyRescues ?? [];
            var most = byLevel is [] ? 0 : byLevel[Math.Clamp(reputation.GetReputationLevel().level, 0, byLevel.Length - 1)];
            return most + bonuses.GetRescueReportsBonus();
        }
    }

    private void CheckNewDay()
    {
        var today = sessions.GetDaysSinceFirstSession();
        if (_lastDayChecked >= today) return;
        _lastDayChecked = today;
        Reset();
    }
}
