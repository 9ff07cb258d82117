namespace Torvane.Core.Game.Utils;

public interface ITimeProvider
{
    /// <summary>Whole seconds on a clock of the owner's choice; the server clock counts from 1970.</summary>
    int Time { get; }
}
