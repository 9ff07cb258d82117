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

    private string Live(MusicService music, double seconds)
    {
        for (var end = World.Clock.Time + seconds; World.Clock.Time < end;)
        {
            World.Step(0.05f);
            music.Tick(0.05f);
        }
        return _player.IsPlaying ? _player.Clip!.Name : "";
    }

    [Fact]
    public void Songs_follow_each_other_and_one_on_request_comes_between()
    {
        var music = Music();
        Assert.Equal("", Live(music, 1));

        music.PlayMusic();
        var first = Array.IndexOf(_songs, _player.Clip);
        var second = _songs[(first + 1) % 3];
        var third = _songs[(first + 2) % 3];
        Assert.Equal(second.Name, Live(music, _songs[first].Seconds + 1));

        music.PlayMusicOneShot(new SoundClip("guest", "", 10));
        Assert.Equal(second.Name, Live(music, 0.9));
        Assert.InRange(music.Volume, 0, 0.2f);
        Assert.Equal("guest", Live(music, 1.2));
        Assert.InRange(music.Volume, 0.9f, 1);
        Assert.Equal(third.Name, Live(music, 10));

        music.PlayMusicLoop(new SoundClip("again", "", 5));
        Assert.Equal("again", Live(music, 60));
        music.PauseMusic();
        Assert.Equal("", Live(music, 60));
        music.ResumeMusic();
        Assert.Equal("again", Live(music, 1));
    }

    [Fact]
    public void A_song_on_request_comes_also_when_the_last_one_ends_while_it_fades()
    {
        var music = Music();
        music.PlayMusic();
        Live(music, _player.Clip!.Seconds - 0.5);
        music.PlayMusicOneShot(new SoundClip("guest", "", 10));
        Assert.Equal("guest", Live(music, 1.2));
    }

    [Fact]
    public void Music_that_was_stopped_while_it_faded_stays_silent()
    {
        var music = Music();
        music.PlayMusic();
        Live(music, 1);
        music.PlayMusicOneShot(_songs[0]);
        Live(music, 0.5);
        music.StopMusic();
        Assert.Equal("", Live(music, 5));

        music.PlayMusic();
        Assert.Equal(1, music.Volume);
    }

    [Fact]
    public void Whoever_mutes_hears_nothing_also_after_the_next_start()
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

        // A film may begin while the volume rises.
        next.IsSilenced = true;
        next.Volume = 1;
        Assert.Equal(-138, World.Sound.Music.Decibels, 1f);
        next.IsSilenced = false;
        Assert.Equal(0, World.Sound.Music.Decibels);
    }

    /// <summary>A doll that squeaks wherever it is seen.</summary>
    [Fact]
    public void A_clip_sounds_each_time_it_begins_and_no_two_copies_alike()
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
    public void Effects_overlap_but_one_begins_once_a_frame_and_one_that_nobody_made_is_named()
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
    public void A_sound_without_its_clip_is_named()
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
