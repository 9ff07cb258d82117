namespace Pax.Engine;

/// <summary>The only source of time. It moves when the world is stepped, so a stepped hour is an hour everywhere.</summary>
public sealed class Clock
{
    /// <summary>No frame is longer: a hitch slows the game down and never skips a step.</summary>
    public const float LongestFrame = 0.1f;

    private readonly DateTime _start;
    private readonly Func<DateTime, TimeSpan> _findLocalOffset;

    internal Clock(DateTime startUtc, Func<DateTime, TimeSpan> findLocalOffset)
    {
        _start = startUtc;
        _findLocalOffset = findLocalOffset;
    }

    /// <summary>How much faster than real time the game goes, as long as no frame gets too long by it.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Length of the current frame in game time.</summary>
    public float FrameSeconds { get; private set; }

    /// <summary>Game time since the start of the world.</summary>
    public double Time { get; private set; }

    /// <summary>Real time since the start of the world; it also counts what a capped frame left out.</summary>
    public double RealTime { get; private set; }

    public long Frame { get; private set; }

    /// <summary>The device's time of day.</summary>
    public DateTime UtcNow => _start.AddSeconds(RealTime);
    public TimeSpan LocalOffset => _findLocalOffset(UtcNow);
    public DateTime LocalNow => UtcNow + LocalOffset;

    internal void Step(float seconds)
    {
        FrameSeconds = Math.Clamp(seconds * Scale, 0, LongestFrame);
        Time += FrameSeconds;
        RealTime += Math.Max(0, seconds);
        Frame++;
    }

    /// <summary>Real time that passed while no frame ran, as when the window was minimised.</summary>
    internal void Skip(double seconds) => RealTime += Math.Max(0, seconds);
}
