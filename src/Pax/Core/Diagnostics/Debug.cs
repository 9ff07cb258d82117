using System.Diagnostics;

namespace Torvane;

/// <summary>
/// Notes of the game's features. They go nowhere and cost nothing, unless the build defines GAME_LOGS. What must reach the
/// player's log is written to the world's log instead.
/// </summary>
public static class Debug
{
    private const string Symbol = "GAME_LOGS";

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
        if (!condition) Write("Assertion failed: ", message, sender);
    }

    private static void Write(string level, object? message, object? sender) =>
        Console.WriteLine(sender is null ? $"{level}{message}" : $"{level}{message} ({sender})");
}
