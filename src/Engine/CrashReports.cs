using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using System.Text;

namespace Pax.Engine;

/// <summary>
/// Writes a file when the program crashes, with the exception and the last lines of the log. The last two reports are kept beside the
/// save. They aren't sent anywhere.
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

    /// <summary>The player's id on the server. Empty until he has logged in.</summary>
    public string UserId { get; set; } = "";

    /// <summary>
    /// Writes the report, which may take up to 3 seconds. Always returns false, so that `catch … when (WriteWithoutCatching(…))` catches nothing.
    /// </summary>
    public bool WriteWithoutCatching(Exception exception)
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
