using Newtonsoft.Json;

namespace Torvane.Core;

/// <summary>What every save holds, before all else.</summary>
public abstract class GamePersistentModelBase
{
    private const int First = -2;

    /// <summary>When it was made, by the server's clock. 0 means a new game.</summary>
    [JsonProperty(Order = First)] public int timestamp;

    /// <summary>Each game writes its own number into all of its saves. With 0 it is no save, and a new game begins.</summary>
    [JsonProperty(Order = First)] public int version;

    /// <summary>
    /// Rises with each change of what is saved: a game that knows only lower ones would lose something, and leaves the save alone.
    /// Older saves have none.
    /// </summary>
    [JsonProperty(Order = First)] public int form;

    /// <summary>
    /// When the practice was last played: from then on the time away counts. Unlike `timestamp` it may be lower than in the save before,
    /// after a clock was set back. Older saves have none.
    /// </summary>
    [JsonProperty(Order = First)] public int madeAt;
}
