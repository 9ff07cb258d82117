using Pax.Engine;

namespace Pax.Tests.Engine;

public sealed class SoundTests : SceneTest
{
    private readonly SoundSource _source;
    private readonly SoundClip _song = new("song", "", Seconds: 90), _bark = new("bark", "", Seconds: 0.5);

    public SoundTests() => _source = Scene.AddChild("Radio").Add<SoundSource>(source => source.Clip = _song);

    [Fact]
    public void A_song_ends_when_its_length_has_passed_and_pauses_do_not_count()
    {
        _source.Play();
        World.Play(60);
        _source.Pause();
        Assert.False(_source.IsPlaying);
        World.Play(100);
        _source.Resume();
        World.Play(29);
        Assert.True(_source.IsPlaying);
        World.SleepFor(100);
        Assert.True(_source.IsPlaying);
        World.Play(2);
        Assert.False(_source.IsPlaying);
        Assert.Empty(World.Sound.Playing);
    }

    [Fact]
    public void Short_sounds_play_over_a_song_and_all_stop_when_their_object_is_switched_off()
    {
        _source.Loops = true;
        _source.Play();
        World.Play(200);
        _source.PlayOver(_bark);
        World.Play(0.2);
        _source.PlayOver(_bark);
        Assert.Equal([_song, _bark, _bark], World.Sound.Playing.Select(voice => voice.Clip));
        World.Play(0.4);
        Assert.Equal([_song, _bark], World.Sound.Playing.Select(voice => voice.Clip));

        _source.Object.ActiveSelf = false;
        Assert.Empty(World.Sound.Playing);
        _source.Play();
        Assert.False(_source.IsPlaying);
    }

    [Fact]
    public void The_length_of_a_sound_is_read_from_its_file()
    {
        Assert.Equal((3 * 24 + 6) * 6 * 0.2 + 3.6, World.Sound.Find("music_cats_waltz")!.Seconds, 2);
        Assert.Null(World.Sound.Find("music_nobody_wrote"));
    }

    [Fact]
    public void A_file_with_only_zeros_at_its_end_is_damaged()
    {
        using var folder = new TestFolder();
        var file = Path.Combine(folder.FullName, "bark.ogg");
        File.WriteAllBytes(file, [.. File.ReadAllBytes(World.Sound.Files["music_cats_waltz"]), .. new byte[70_000]]);
        Assert.Throws<InvalidDataException>(() => SoundClip.Read(file));
    }

    /// <summary>The short sound is cut in its last page, and the music in one before.</summary>
    [Theory]
    [InlineData("bark", 1, false)]
    [InlineData("bark", 0.5, true)]
    [InlineData("music_cats_waltz", 0.5, true)]
    public void The_content_check_finds_sounds_without_their_end(string clip, double shareInFile, bool isFault)
    {
        using var content = new TestFolder();
        Directory.CreateDirectory(Path.Combine(content.FullName, "sounds"));
        var whole = File.ReadAllBytes(World.Sound.Files[clip]);
        File.WriteAllBytes(Path.Combine(content.FullName, "sounds/cut.ogg"), whole[..(int)(whole.Length * shareInFile)]);
        using var world = new World(new WorldOptions { ContentFolder = content.FullName });
        var report = new ContentReport(world);
        report.RunAll();
        Assert.Equal(isFault, report.Faults.Any(fault => fault.StartsWith("sounds/cut.ogg: The sound is cut off")));
    }
}
