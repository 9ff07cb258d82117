namespace Torvane.TimedJobs;

public sealed class TimedJobModel(int id, float duration, ITimedJobEffect[] effects)
{
    public const float DEFAULT_SPEED_FACTOR = 1;

    public readonly int id = id;

    /// <summary>Seconds that the job takes at speed 1.</summary>
    public readonly float duration = duration;
    public readonly ITimedJobEffect[] effects = effects;
    public float timeElapsed;

    /// <summary>Saved and loaded with the job, but not used: the speed comes from <see cref="ITimedJobSpeedFactorService"/>.</summary>
    public float speedFactor = DEFAULT_SPEED_FACTOR;
}

/// <summary>A job in the save, such as the case in a lawyer's record.</summary>
public sealed class TimedJobSaveModel
{
    public float duration;
    public float timeElapsed;
    public float speedFactor;
}
