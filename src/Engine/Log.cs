namespace Pax.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>Takes messages from all parts of the program, on any thread, and passes them to the listeners of <see cref="Line"/>.</summary>
public sealed class Log
{
    private readonly Lock _gate = new();
    private readonly HashSet<(string Doing, Type Kind, string? Where)> _known = [];

    public event Action<LogLevel, string>? Line;

    public void Info(string text) => Write(LogLevel.Info, text);
    public void Warning(string text) => Write(LogLevel.Warning, text);
    public void Error(string text) => Write(LogLevel.Error, text);

    /// <summary>Logs an exception after the name of the work that failed, such as "Writing save.json".</summary>
    public void Error(Exception exception, string doing) => Write(LogLevel.Error, $"{doing}: {exception}");

    /// <summary>
    /// Logs an exception, but only the first of its type from the same line of code and with the same "doing". For code that runs in every frame.
    /// </summary>
    public void ErrorOnce(Exception exception, string doing)
    {
        var trace = exception.StackTrace;
        var lineOfCode = trace?[..Math.Max(0, trace.IndexOf('\n'))];
        lock (_gate)
            if (!_known.Add((doing, exception.GetType(), lineOfCode))) return;
        Error(exception, doing);
    }

    /// <summary>Raises an event. If a listener throws an exception, that is logged, and the others are still called.</summary>
    /// <param name="call">Calls one listener with the event's arguments.</param>
    /// <param name="doing">Name of the listeners' work, for the log.</param>
    public void Tell<T>(T? listeners, Action<T> call, string doing) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try { call(listener); }
            catch (Exception exception) { Error(exception, doing); }
        }
    }

    private void Write(LogLevel level, string text)
    {
        lock (_gate) Line?.Invoke(level, text);
    }
}
