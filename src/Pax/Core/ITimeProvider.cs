namespace Torvane.Core.Game.Utils;

public interface ITimeProvider
{
    /// <summary>The current time in Unix seconds.</summary>
    int Time { get; }
}
