namespace Pax.Engine;

/// <summary>Plays one clip at a time, and short sounds over it. It falls silent with its object.</summary>
public sealed class SoundSource : Component
{
    private readonly List<Voice> _over = [];
    private Voice? _voice;

    public SoundClip? Clip { get; set; }

    /// <summary>Music or effects; effects unless set.</summary>
    public Loudness? Loudness { get; set; }

    /// <summary>Whether the next <see cref="Play"/> goes on until it is stopped.</summary>
    public bool Loops { get; set; }

    /// <summary>Of what begins from now on: at 2 it sounds an octave higher, and is over in half the time.</summary>
    public float Pitch { get; set; } = 1;

    /// <summary>Not while it is paused, nor after the clip's end.</summary>
    public bool IsPlaying => _voice is { HasEnded: false, IsPaused: false };

    /// <summary>From the start, also when it plays already.</summary>
    public void Play()
    {
        _voice?.Stop();
        _voice = Clip is null || !IsLive ? null : World.Sound.Start(Clip, Loudness ?? World.Sound.Effects, Loops, Pitch);
    }

    /// <summary>A short sound that overlaps whatever else plays here.</summary>
    public void PlayOver(SoundClip clip)
    {
        if (!IsLive) return;
        _over.RemoveAll(static voice => voice.HasEnded);
        _over.Add(World.Sound.Start(clip, Loudness ?? World.Sound.Effects, loops: false, Pitch));
    }

    public void Pause() => _voice?.Pause();
    public void Resume() => _voice?.Resume();

    public void Stop()
    {
        _voice?.Stop();
        foreach (var voice in _over) voice.Stop();
        _over.Clear();
    }

    protected override void OnDisabled() => Stop();
}
