using Newtonsoft.Json;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

/// <summary>An order of the marble store, as the server sends it.</summary>
public sealed record MarbleOrder(string id, string product, bool isOpen, int time);

/// <summary>Base class of the calls to the marble store. Each answer contains the player's marbles and his orders.</summary>
public abstract class CallStore(string command) : CallBase(command)
{
    public string order { set => AddParameter("order", value); }
    [JsonProperty] public int marbles { get; private set; }
    [JsonProperty] public List<MarbleOrder> orders { get; private set; } = [];
}

public sealed class CallStoreOpen() : CallStore("Store/Open");
public sealed class CallStoreClose() : CallStore("Store/Close");

public sealed class CallStorePay() : CallStore("Store/Pay")
{
    public const int TooFewMarbles = 20000, AlreadyOwned = 20002;

    public string product { set => AddParameter("product", value); }
}
