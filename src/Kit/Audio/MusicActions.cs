using Pax.Engine;

namespace Torvane.Core.Audio;

/// <summary>Plays music when a scene starts: the given song once, or the playlist if no song is given.</summary>
public sealed class PlayMusic(SoundClip? song = null) : Component
{
    [Inject] private readonly IMusicService _musicService = null!;

    protected override void OnFirstFrame()
    {
        if (song is null) _musicService.PlayMusic();
        else _musicService.PlayMusicOneShot(song);
    }
}

/// <summary>Base of the actions with which a state machine plays music. The action finishes at once.</summary>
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

/// <summary>Starts the next song of the playlist, without a cross-fade.</summary>
public sealed class PlayMusicPlaylist : AudioAction
{
    protected override void Do()
    {
        _musicService.StopMusic();
        _musicService.PlayMusic();
    }
}

/// <summary>Plays a song once or in a loop. It loops only if music was playing before: see <see cref="IMusicService.PlayMusicLoop"/>.</summary>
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
