using Autofac;
using Pax.Engine;

namespace Torvane.Core.Audio;

public interface IMusicService
{
    bool IsMuted { get; set; }
    float Volume { get; set; }

    /// <summary>Mutes the music while a film is heard. The volume may change meanwhile, and counts again afterwards.</summary>
    bool IsSilenced { set; }

    /// <summary>The playlist, from song to song.</summary>
    void PlayMusic();

    /// <summary>One song; then the playlist goes on, if it was running.</summary>
    void PlayMusicOneShot(SoundClip song);
    void PlayMusicLoop(SoundClip song);
    void PauseMusic();
    void ResumeMusic();
    void StopMusic();
    void Tick(float deltaTime);
}

public sealed record MusicSettings(SoundSource Player, IReadOnlyList<SoundClip> Songs);

/// <summary>Plays the songs one after the other, beginning anywhere. One that ends another fades over.</summary>
public sealed class MusicService : IMusicService
{
    private const float FadeSeconds = 1;

    private readonly World _world;
    private readonly SoundSource _player;
    private readonly IReadOnlyList<SoundClip> _songs;
    private readonly SavedVolume _volume;
    private int _songIndex;
    private bool _shouldBePlaying;

    /// <summary>Repeats instead of the playlist.</summary>
    private SoundClip? _forcedSong;
    private Sequence? _fade;

    public MusicService(MusicSettings settings)
    {
        _player = settings.Player;
        _songs = settings.Songs;
        _world = _player.World;
        _songIndex = _world.Random.Int(0, _songs.Count);
        _volume = new SavedVolume(_world.Preferences, "MusicVolume", _world.Sound.Music);
        _volume.Value = _volume.Saved;
    }

    public bool IsMuted { get => _volume.IsMuted; set => _volume.IsMuted = value; }
    public float Volume { get => _volume.Value; set => _volume.Value = value; }
    public bool IsSilenced { set => _volume.IsSilenced = value; }

    public void PlayMusic()
    {
        _forcedSong = null;
        _shouldBePlaying = true;
        PlayNextSong();
    }

    public void PlayMusicOneShot(SoundClip song)
    {
        _forcedSong = null;
        CrossFadeToSong(song);
    }

    public void PlayMusicLoop(SoundClip song) => CrossFadeToSong(_forcedSong = song);

    public void PauseMusic()
    {
        EndFade();
        _shouldBePlaying = false;
        _player.Pause();
    }

    public void ResumeMusic()
    {
        _shouldBePlaying = true;
        _player.Resume();
    }

    public void StopMusic()
    {
        EndFade();
        _shouldBePlaying = false;
        _player.Stop();
    }

    public void Tick(float deltaTime)
    {
        if (_shouldBePlaying && !_player.IsPlaying && _fade is not { IsActive: true }) PlayNextSong();
    }

    private void PlayNextSong()
    {
        if (_forcedSong is not null) CrossFadeToSong(_forcedSong);
        else if (_songs.Count > 0) CrossFadeToSong(_songs[_songIndex = (_songIndex + 1) % _songs.Count]);
    }

    private void CrossFadeToSong(SoundClip song)
    {
        EndFade();
        if (!_player.IsPlaying)
        {
            PlaySong(song);
            return;
        }
        _world.Log.Info($"#Audio# Music is already playing. Crossfading to play {song.Name}");
        _fade = _world.Tweens.Sequence(this).Append(Fade(1, 0)).Append(() => PlaySong(song)).Append(Fade(0, 1));
    }

    /// <summary>Or the song that was on its way would begin after the music was stopped.</summary>
    private void EndFade()
    {
        if (_fade is not { IsActive: true }) return;
        _fade.Kill();
        Volume = 1;
    }

    private void PlaySong(SoundClip song)
    {
        _world.Log.Info($"#Audio# Playing {song.Name}");
        _player.Clip = song;
        _player.Play();
        Volume = 1;
    }

    private Tween Fade(float from, float to) => _world.Tweens.FromTo(this, from, volume => Volume = volume, to, FadeSeconds);
}

/// <summary>Music and effects each have a source that outlives the scenes.</summary>
public sealed class AudioInstaller(MusicSettings music, SoundSource effects) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Register(_ => new MusicService(music)).As<IMusicService>().SingleInstance();
        builder.Register(_ => new SoundService(effects)).As<ISoundService>().SingleInstance();
    }
}
