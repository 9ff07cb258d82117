using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using System.Text;

namespace Pax.Engine;

/// <summary>
/// What a program leaves that breaks down, for whoever mends it: the reason, and the last lines of its log. The last two reports
/// lie beside the save, and go nowhere.
/// </summary>
public sealed class CrashReports
{
    public const string File = "Save/Crash.txt";
    private const int MostLines = 100;

    private readonly World _world;
    private readonly ConcurrentQueue<string> _lines = new();

    internal CrashReports(World world)
    {
        _world = world;
        world.Log.Line += (level, text) =>
        {
            _lines.Enqueue($"{level}: {text}");
            if (_lines.Count > MostLines) _lines.TryDequeue(out _);
        };
    }

    /// <summary>Whose game it is, once that is known.</summary>
    public string UserId { get; set; } = "";

    /// <summary>For the filter of a catch: it writes at once, and never takes the exception.</summary>
    public bool Write(Exception exception)
    {
        var text = $"""
            {_world.App.Version} on {RuntimeInformation.RuntimeIdentifier}, {_world.Clock.UtcNow:yyyy-MM-dd HH:mm:ss}, player {UserId}
            {exception}

            {string.Join('\n', _lines)}
            """;
        _world.Files.Write(File, Encoding.UTF8.GetBytes(text)).Wait(TimeSpan.FromSeconds(3));
        return false;
    }
}
