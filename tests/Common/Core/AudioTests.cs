using Pax.Engine;
using Torvane.Core.Audio;
using Torvane.Pax.Game.Audio;

namespace Pax.Tests.Core;

public sealed class AudioTests : SceneTest
{
    private readonly SoundSource _player;
    private readonly SoundClip[] _songs = [new("one", "", 30), new("two", "", 20), new("three", "", 40)];

    public AudioTests() => _player = Scene.Add<SoundSource>(source => source.Loudness = World.Sound.Music);

    private MusicService Music() => new(new MusicSettings(_player, _songs));

    /// <summary>Lets time pass. Returns the name of the song that plays at the end, empty if none does.</summary>
    private string Play(MusicService music, double seconds)
    {
        var end = World.Clock.Time + seconds;
        while (World.Clock.Time < end)
        {
            World.Step(0.05f);
            music.Tick(0.05f);
        }
        return _player.IsPlaying ? _player.Clip!.Name : "";
    }

    [Fact]
    public void The_playlist_plays_in_order_except_while_a_requested_song_plays()
    {
        var music = Music();
        Assert.Equal("", Play(music, 1));

        music.PlayMusic();
        var first = Array.IndexOf(_songs, _player.Clip);
        var second = _songs[(first + 1) % 3];
        var third = _songs[(first + 2) % 3];
        Assert.Equal(second.Name, Play(music, _songs[first].Seconds + 1));

        music.PlayMusicOneShot(new SoundClip("guest", "", 10));
        Assert.Equal(second.Name, Play(music, 0.9));
        Assert.InRange(music.Volume, 0, 0.2f);
        Assert.Equal("guest", Play(music, 1.2));
        Assert.InRange(music.Volume, 0.9f, 1);
        Assert.Equal(third.Name, Play(music, 10));

        music.PlayMusicLoop(new SoundClip("again", "", 5));
        Assert.Equal("again", Play(music, 60));
        music.PauseMusic();
        Assert.Equal("", Play(music, 60));
        music.ResumeMusic();
        Assert.Equal("again", Play(music, 1));
    }

    [Fact]
    public void A_requested_song_still_plays_if_the_previous_song_ends_during_the_fade()
    {
        var music = Music();
        music.PlayMusic();
        Play(music, _player.Clip!.Seconds - 0.5);
        music.PlayMusicOneShot(new SoundClip("guest", "", 10));
        Assert.Equal("guest", Play(music, 1.2));
    }

    [Fact]
    public void Music_that_is_stopped_during_a_fade_stays_silent()
    {
        var music = Music();
        music.PlayMusic();
        Play(music, 1);
        music.PlayMusicOneShot(_songs[0]);
        Play(music, 0.5);
        music.StopMusic();
        Assert.Equal("", Play(music, 5));

        music.PlayMusic();
        Assert.Equal(1, music.Volume);
    }

    [Fact]
    public void Muted_music_stays_silent_even_after_a_restart()
    {
        var music = Music();
        Assert.False(music.IsMuted);
        music.IsMuted = true;
        music.Volume = 0.7f;
        music.PlayMusic();
        Assert.Equal((0, -138, 0), (music.Volume, MathF.Round(World.Sound.Music.Decibels), World.Sound.Effects.Decibels));

        var next = Music();
        Assert.Equal((true, 0), (next.IsMuted, next.Volume));
        next.IsMuted = false;
        Assert.Equal(0, World.Sound.Music.Decibels);
        next.Volume = 0.5f;
        Assert.Equal(-13.84f, World.Sound.Music.Decibels, 0.01f);

        // A film silences the music while its volume rises.
        next.IsSilenced = true;
        next.Volume = 1;
        Assert.Equal(-138, World.Sound.Music.Decibels, 1f);
        next.IsSilenced = false;
        Assert.Equal(0, World.Sound.Music.Decibels);
    }

    [Fact]
    public void Visible_objects_play_the_sound_of_their_animation_each_at_its_own_pitch()
    {
        Scene.AddChild("Camera", new(0, 0, 20)).Add<Camera>();
        var pitches = Enumerable.Range(0, 5).Select(_ => Doll().Get<SoundSource>()!.Pitch).ToHashSet();
        Assert.Equal(5, pitches.Count);
        Assert.All(pitches, pitch => Assert.InRange(pitch, 0.8f, 1.2f));
        Assert.Equal(5, World.Sound.Playing.Count);

        World.Play(5);
        Assert.Empty(World.Sound.Playing);
        var far = Doll();
        far.Position = new(900, 0, 0);
        World.Play(5);
        far.Get<Animator>()!.Play("squeak");
        Assert.Empty(World.Sound.Playing);

        SceneObject Doll()
        {
            var doll = Scene.AddChild("Doll");
            doll.Add<SoundSource>();
            doll.Add(new AudioSourceRandomPitch(0.8f, 1.2f));
            doll.Add<Animator>(animator => animator.Clips = new ClipSet(new Clip("squeak") { Behaviours = [new AnimationSounds("pop")] }));
            return doll;
        }
    }

    [Fact]
    public void Each_sound_effect_starts_at_most_once_a_frame_and_an_unknown_one_logs_an_error()
    {
        var sounds = new SoundService(_player);
        for (var frame = 0; frame < 2; frame++)
        {
            sounds.PlaySound(Sounds.BusHorn);
            sounds.PlaySound(Sounds.BusHorn);
            sounds.PlaySound(Sounds.DialogSmile);
            World.Step(0.02f);
        }
        Assert.Equal(4, World.Sound.Playing.Count);
        Assert.Empty(Errors);

        sounds.PlaySound("Bus_horn");
        Assert.Contains("Bus_horn", Assert.Single(Errors));
    }

    [Fact]
    public void The_content_check_reports_a_sound_whose_file_is_missing()
    {
        using var content = new TestFolder();
        content.Write($"sounds/effects/{PaxSounds.PAPER}.ogg", "");
        using var world = new World(new WorldOptions { ContentFolder = content.FullName });
        var report = new ContentReport(world);
        report.RunAll();
        Assert.Contains("sounds: dog_rescued.ogg is missing, which PaxSounds.RESCUE_DOG_FINISHED plays", report.Faults);
        Assert.DoesNotContain(report.Faults, fault => fault.StartsWith($"sounds: {PaxSounds.PAPER}.ogg"));
    }
}
