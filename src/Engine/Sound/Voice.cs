namespace Pax.Engine;

/// <summary>A sound that is being played. The same clip can be played several times at once.</summary>
public sealed class Voice
{
    private readonly Clock _clock;
    private double _startTime;
    private double _elapsedAtPause;

    internal Voice(Clock clock, SoundClip clip, Loudness loudness, bool loops, float pitch)
    {
        _clock = clock;
        _startTime = clock.Time;
        Clip = clip;
        Loudness = loudness;
        Loops = loops;
        Pitch = pitch;
    }

    public SoundClip Clip { get; }
    public Loudness Loudness { get; }
    public bool Loops { get; }

    /// <summary>Factor on speed and pitch: 2 is twice as fast and an octave higher.</summary>
    public float Pitch { get; }
    public bool IsPaused { get; private set; }
    public bool IsStopped { get; private set; }

    /// <summary>Whether the sound was stopped, or has been played to its end.</summary>
    public bool HasEnded => IsStopped || !Loops && Elapsed * Pitch >= Clip.Seconds;

    /// <summary>Seconds since the start, without pauses.</summary>
    private double Elapsed => IsPaused ? _elapsedAtPause : _clock.Time - _startTime;

    public void Stop() => IsStopped = true;

    internal void Pause()
    {
        if (IsPaused) return;
        _elapsedAtPause = Elapsed;
        IsPaused = true;
    }

    internal void Resume()
    {
        if (!IsPaused) return;
        _startTime = _clock.Time - _elapsedAtPause;
        IsPaused = false;
    }
}
