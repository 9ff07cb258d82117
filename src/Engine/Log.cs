namespace Pax.Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>What the program has to say. Whoever listens to <see cref="Line"/> decides where it goes.</summary>
public sealed class Log
{
    private readonly Lock _gate = new();

    public event Action<LogLevel, string>? Line;

    public void Info(string text) => Write(LogLevel.Info, text);
    public void Warning(string text) => Write(LogLevel.Warning, text);
    public void Error(string text) => Write(LogLevel.Error, text);
    public void Error(Exception exception, string doing) => Write(LogLevel.Error, $"{doing}: {exception}");

    private void Write(LogLevel level, string text)
    {
        lock (_gate) Line?.Invoke(level, text);
    }
}
