namespace Pax.Engine;

/// <summary>How loud a kind of sound is. 0 decibels leaves it as it was recorded.</summary>
public sealed class Loudness
{
    public float Decibels { get; set; }
    public float Gain => MathF.Pow(10, Decibels / 20);
}

/// <summary>
/// All that sounds in a world. It follows the world's clock, so a song also ends where nobody hears it; the window plays what
/// <see cref="Playing"/> tells, and stops what its device has played to the end.
/// </summary>
public sealed class Sound(World world)
{
    private readonly List<Voice> _voices = [];
    private readonly Dictionary<string, SoundClip?> _clips = [];
    private readonly Dictionary<string, double> _nextTurns = [];
    private Dictionary<string, string>? _files;

    public Loudness Music { get; } = new();
    public Loudness Effects { get; } = new();

    /// <summary>All that has begun and not ended, paused ones included.</summary>
    public IReadOnlyList<Voice> Playing
    {
        get
        {
            _voices.RemoveAll(static voice => voice.HasEnded);
            return _voices;
        }
    }

    /// <summary>Every sound there is, by name; the folders they lie in don't count.</summary>
    public IReadOnlyDictionary<string, string> Files => _files ??= FindFiles();

    /// <summary>None when there is no such sound.</summary>
    public SoundClip? Find(string name)
    {
        if (_clips.TryGetValue(name, out var known)) return known;
        return _clips[name] = Files.TryGetValue(name, out var file) ? Read(file) : null;
    }

    /// <summary>For what happens all the time in a busy place: true once in so many seconds, and whoever asked then plays it.</summary>
    public bool TryTakeTurn(string name, double secondsBetween)
    {
        if (world.Clock.Time < _nextTurns.GetValueOrDefault(name)) return false;
        _nextTurns[name] = world.Clock.Time + secondsBetween;
        return true;
    }

    internal Voice Start(SoundClip clip, Loudness loudness, bool loops, float pitch)
    {
        var voice = new Voice(world.Clock, clip, loudness, loops, pitch);
        _voices.RemoveAll(static old => old.HasEnded);
        _voices.Add(voice);
        return voice;
    }

    private SoundClip? Read(string file)
    {
        try { return SoundClip.Read(file); }
        catch (Exception exception) when (exception is IOException or InvalidDataException)
        {
            world.Log.Error(exception.Message);
            return null;
        }
    }

    private Dictionary<string, string> FindFiles()
    {
        var files = new Dictionary<string, string>();
        foreach (var file in world.Content.FilesIn("sounds", "*.ogg"))
            files.TryAdd(Path.GetFileNameWithoutExtension(file), world.Content.FullPath(file));
        return files;
    }
}
