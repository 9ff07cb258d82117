using Newtonsoft.Json;

namespace Torvane.Core;

/// <summary>What every save holds, before all else.</summary>
public abstract class GamePersistentModelBase
{
    private const int First = -2;

    /// <summary>When it was made, by the server's clock. 0 means a new game.</summary>
    [JsonProperty(Order = First)] public int timestamp;

    /// <summary>The same in all saves of a game; 0 if it isn't one.</summary>
    [JsonProperty(Order = First)] public int version;

    /// <summary>
    /// Rises with each change of what is saved: a game that knows only lower ones would lose something, and leaves the save alone.
    /// Older saves have none.
    /// </summary>
    [JsonProperty(Order = First)] public int form;

    /// <summary>
    /// Until when what it holds had been played: from then on the time away counts. The other one never falls, also after a clock
    /// was set back. Older saves have none.
    /// </summary>
    [JsonProperty(Order = First)] public int madeAt;
}
