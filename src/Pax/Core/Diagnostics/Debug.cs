using System.Diagnostics;

namespace Torvane;

/// <summary>
/// Notes of the game's features. They go nowhere and cost nothing, unless the build defines GAME_LOGS. What must reach the
/// player's log is written to the world's log instead.
/// </summary>
public static class Debug
{
    private const string Symbol = "GAME_LOGS";
    private const int MostLetters = 1000;

    private static bool s_isOn = true;

    /// <summary>Made with `-c Debug`, for developers.</summary>
    public static bool isDebugBuild =>
#if DEBUG
        true;
#else
        false;
#endif

    [Conditional(Symbol)]
    public static void EnableLogs() => s_isOn = true;

    [Conditional(Symbol)]
    public static void DisableLogs() => s_isOn = false;

    [Conditional(Symbol)]
    public static void Log(object? message, object? sender = null) => Write("", message, sender);

    [Conditional(Symbol)]
    public static void LogWarning(object? message, object? sender = null) => Write("Warning: ", message, sender);

    [Conditional(Symbol)]
    public static void LogError(object? message, object? sender = null) => Write("Error: ", message, sender);

    [Conditional(Symbol)]
    public static void LogException(Exception exception, object? sender = null) => Write("Error: ", exception, sender);

    [Conditional(Symbol)]
    public static void Assert(bool condition, object? message = null, object? sender = null)
    {
        if (condition) return;
        Write("Assertion failed: ", message, sender);
        if (isDebugBuild && Debugger.IsAttached) Debugger.Break();
    }

    /// <summary>Pieces of that many letters; the last may be shorter.</summary>
    public static string[] Chop(string value, int length) =>
        length < 1 ? [] : [.. value.Chunk(length).Select(letters => new string(letters))];

    /// <summary>Some consoles cut off what is longer.</summary>
    private static void Write(string level, object? message, object? sender)
    {
        if (!s_isOn) return;
        foreach (var line in Chop(sender is null ? $"{level}{message}" : $"{level}{message} ({sender})", MostLetters)) Console.WriteLine(line);
    }
}
