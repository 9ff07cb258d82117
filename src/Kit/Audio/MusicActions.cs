using Pax.Engine;

namespace Torvane.Core.Audio;

/// <summary>Music for a scene of its own: one song, or else the playlist.</summary>
public sealed class PlayMusic(SoundClip? song = null) : Component
{
    [Inject] private readonly IMusicService _musicService = null!;

    protected override void OnFirstFrame()
    {
        if (song is null) _musicService.PlayMusic();
        else _musicService.PlayMusicOneShot(song);
    }
}

/// <summary>What a state machine can do with sound. It is done at once.</summary>
public abstract class AudioAction : StateAction
{
    [Inject] protected readonly IMusicService _musicService = null!;

    protected sealed override void OnEnter()
    {
        Finish();
        Do();
    }

    protected abstract void Do();
}

/// <summary>The playlist begins anew, without fading over.</summary>
public sealed class PlayMusicPlaylist : AudioAction
{
    protected override void Do()
    {
        _musicService.StopMusic();
        _musicService.PlayMusic();
    }
}

public sealed class PlaySong : AudioAction
{
    public required SoundClip song;
    public Variable<bool> loop = new("", false);

    protected override void Do()
    {
        if (loop.Value) _musicService.PlayMusicLoop(song);
        else _musicService.PlayMusicOneShot(song);
    }
}
