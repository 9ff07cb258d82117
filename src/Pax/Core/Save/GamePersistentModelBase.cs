namespace Torvane.Core;

/// <summary>What every save holds.</summary>
public abstract class GamePersistentModelBase
{
    /// <summary>Of the form in which it is saved.</summary>
    public int version;

    /// <summary>When it was made, by the server's clock. 0 means a new game.</summary>
    public int timestamp;

    /// <summary>
    /// Until when what it holds had been played: from then on the time away counts. The other one never falls, also after a clock
    /// was set back. Older saves have none.
    /// </summary>
    public int madeAt;
}
