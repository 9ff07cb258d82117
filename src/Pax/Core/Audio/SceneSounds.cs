using Pax.Engine;

namespace Torvane.Core.Audio;

/// <summary>A clip that sounds when it begins, from the source at its object. What nobody sees isn't heard either.</summary>
public sealed class AnimationSounds(string soundName) : ClipBehaviour
{
    protected override void OnEnter(Animator animator)
    {
        if (!IsSeen(animator) || animator.Object.GetBelow<SoundSource>() is not { } source) return;
        source.Clip = animator.World.Sound.Find(soundName);
        source.Loops = false;
        source.Play();
    }

    private static bool IsSeen(Animator animator) =>
        animator.World.MainCamera?.WorldToViewport(animator.Object.Position) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 };
}

/// <summary>Gives the source beside it a pitch of its own, so that copies of one object don't all sound alike.</summary>
public sealed class AudioSourceRandomPitch(float minPitch, float maxPitch) : Component
{
    protected override void OnCreated() => Object.Get<SoundSource>()?.Pitch = World.Random.Float(minPitch, maxPitch);
}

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
