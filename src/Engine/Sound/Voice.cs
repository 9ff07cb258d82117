namespace Pax.Engine;

/// <summary>One playing of a clip.</summary>
public sealed class Voice
{
    private readonly Clock _clock;
    private double _start;
    private double _pausedAt;

    internal Voice(Clock clock, SoundClip clip, Loudness loudness, bool loops, float pitch) =>
        (_clock, Clip, Loudness, Loops, Pitch, _start) = (clock, clip, loudness, loops, pitch, clock.Time);

    public SoundClip Clip { get; }
    public Loudness Loudness { get; }
    public bool Loops { get; }
    public float Pitch { get; }
    public bool IsPaused { get; private set; }
    public bool IsStopped { get; private set; }
    public bool HasEnded => IsStopped || !Loops && Elapsed * Pitch >= Clip.Seconds;

    /// <summary>Seconds played so far.</summary>
    private double Elapsed => IsPaused ? _pausedAt : _clock.Time - _start;

    public void Stop() => IsStopped = true;

    internal void Pause()
    {
        if (IsPaused) return;
        _pausedAt = Elapsed;
        IsPaused = true;
    }

    internal void Resume()
    {
        if (!IsPaused) return;
        _start = _clock.Time - _pausedAt;
        IsPaused = false;
    }
}
