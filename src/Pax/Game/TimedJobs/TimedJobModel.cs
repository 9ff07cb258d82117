namespace Torvane.TimedJobs;

public sealed class TimedJobModel(int id, float duration, ITimedJobEffect[] effects)
{
    public const float DEFAULT_SPEED_FACTOR = 1;

    public readonly int id = id;

    /// <summary>Seconds of work at speed 1.</summary>
    public readonly float duration = duration;
    public readonly ITimedJobEffect[] effects = effects;
    public float timeElapsed;

    /// <summary>Only kept with the job; its speed comes from its service.</summary>
    public float speedFactor = DEFAULT_SPEED_FACTOR;
}

/// <summary>How far a job was, inside the records of whoever does it.</summary>
public sealed class TimedJobSaveModel
{
    public float duration;
    public float timeElapsed;
    public float speedFactor;
}
