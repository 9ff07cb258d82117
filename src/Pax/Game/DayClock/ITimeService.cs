namespace Torvane.Pax.Game;

/// <summary>
/// The time of day in the city. Times and durations are numbers of hours and minutes without a colon: 1830 is half past six in the evening, and a
/// duration of 2400 is a day.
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

/// <summary>Implemented by things with opening hours. There are none in this game.</summary>
public interface ITimeScheduled
{
    IReadOnlyList<TimeSchedule>? Schedule { get; }
    bool IsOnSchedule { get; }
    void OnTimeScheduleStart(int unifiedTime);
    void OnTimeScheduleFinish(int unifiedTime);
}

/// <summary>Opening hours from startTime to finishTime, both exclusive, in the format of <see cref="ITimeService"/>.</summary>
public readonly record struct TimeSchedule(int startTime, int finishTime);

/// <summary>Does nothing, since it is always day in this game.</summary>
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
