using Pax.Engine;

namespace Pax.Tests.Engine;

public class SoundTests
{
    private readonly World _world = new();
    private readonly SoundSource _source;
    private readonly SoundClip _song = new("song", "", Seconds: 90), _bark = new("bark", "", Seconds: 0.5);

    public SoundTests()
    {
        _world.Scenes.Add("test", _ => { });
        _source = _world.Scenes.Load("test")!.AddChild("Radio").Add<SoundSource>(source => source.Clip = _song);
    }

    [Fact]
    public void A_song_ends_with_its_length_though_nobody_hears_it_and_a_pause_does_not_count()
    {
        _source.Play();
        _world.Play(60);
        _source.Pause();
        Assert.False(_source.IsPlaying);
        _world.Play(100);
        _source.Resume();
        _world.Play(29);
        Assert.True(_source.IsPlaying);
        _world.SleepFor(100);
        Assert.True(_source.IsPlaying);
        _world.Play(2);
        Assert.False(_source.IsPlaying);
        Assert.Empty(_world.Sound.Playing);
    }

    [Fact]
    public void Short_sounds_overlap_and_all_fall_silent_with_their_object()
    {
        _source.Loops = true;
        _source.Play();
        _world.Play(200);
        _source.PlayOver(_bark);
        _world.Play(0.2);
        _source.PlayOver(_bark);
        Assert.Equal([_song, _bark, _bark], _world.Sound.Playing.Select(voice => voice.Clip));
        _world.Play(0.4);
        Assert.Equal([_song, _bark], _world.Sound.Playing.Select(voice => voice.Clip));

        _source.Object.ActiveSelf = false;
        Assert.Empty(_world.Sound.Playing);
        _source.Play();
        Assert.False(_source.IsPlaying);
    }

    [Fact]
    public void A_recorded_sound_tells_its_length()
    {
        Assert.Equal(24 * 6 * 0.2, _world.Sound.Find("music_cats_waltz")!.Seconds, 2);
        Assert.Null(_world.Sound.Find("music_nobody_wrote"));
    }
}
