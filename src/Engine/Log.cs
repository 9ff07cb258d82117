namespace Pax.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>What the program has to say. Whoever listens to <see cref="Line"/> decides where it goes.</summary>
public sealed class Log
{
    private readonly Lock _gate = new();
    private readonly HashSet<(string Doing, Type Kind, string? Where)> _known = [];

    public event Action<LogLevel, string>? Line;

    public void Info(string text) => Write(LogLevel.Info, text);
    public void Warning(string text) => Write(LogLevel.Warning, text);
    public void Error(string text) => Write(LogLevel.Error, text);
    public void Error(Exception exception, string doing) => Write(LogLevel.Error, $"{doing}: {exception}");

    /// <summary>For what is tried again and again: the same failure at the same place is written once.</summary>
    public void ErrorOnce(Exception exception, string doing)
    {
        var trace = exception.StackTrace;
        lock (_gate)
            if (!_known.Add((doing, exception.GetType(), trace?[..Math.Max(0, trace.IndexOf('\n'))]))) return;
        Error(exception, doing);
    }

    /// <summary>Calls everyone who listens. Whoever fails is logged, and keeps nobody from hearing it.</summary>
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
