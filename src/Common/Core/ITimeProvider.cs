namespace Torvane.Core.Game.Utils;

public interface ITimeProvider
{
    /// <summary>The server's current time in Unix seconds.</summary>
    int Time { get; }
}
