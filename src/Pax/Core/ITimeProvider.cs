namespace Torvane.Core.Game.Utils;

public interface ITimeProvider
{
    /// <summary>The current time in whole seconds. The server's clock counts them from 1970.</summary>
    int Time { get; }
}
