using Autofac;

namespace Torvane.Pax.Game;

/// <summary>
/// The time of day in the city. Times and durations read as on a clock, without the colon: 1830 is half past six, 2400 lasts
/// a day.
/// </summary>
public interface ITimeService
{
    int RealTime { get; }
    int GameTime { get; }

    void Tick(float deltaTime);
    void SetGameTime(int unifiedTime);
    void AdvanceGameTime(int gameMinutes);
    string ToReadableGameTime(int gameTime);

    void Register(ITimeScheduled timeScheduled);
    void Unregister(ITimeScheduled timeScheduled);

    int ConvertFromRealDurationToUnifiedDuration(float realDurationInSeconds);
    float ConvertUnifiedDurationToRealSeconds(int unifiedDuration);
}

/// <summary>Something with opening hours. Nothing in this game has any.</summary>
public interface ITimeScheduled
{
    IReadOnlyList<TimeSchedule>? Schedule { get; }
    bool IsOnSchedule { get; }
    void OnTimeScheduleStart(int unifiedTime);
    void OnTimeScheduleFinish(int unifiedTime);
}

/// <summary>Opening hours: from just after the start until just before the finish.</summary>
public readonly record struct TimeSchedule(int startTime, int finishTime);

/// <summary>In Linden Street it is always day: this does nothing, and nothing in this game waits for an hour.</summary>
public sealed class PaxTimeService : ITimeService
{
    public int RealTime => 0;
    public int GameTime => 0;
    public void Tick(float deltaTime) { }
    public void SetGameTime(int unifiedTime) { }
    public void AdvanceGameTime(int gameMinutes) { }
    public string ToReadableGameTime(int gameTime) => "";
    public void Register(ITimeScheduled timeScheduled) { }
    public void Unregister(ITimeScheduled timeScheduled) { }
    public int ConvertFromRealDurationToUnifiedDuration(float realDurationInSeconds) => 0;
    public float ConvertUnifiedDurationToRealSeconds(int unifiedDuration) => 0;
}
