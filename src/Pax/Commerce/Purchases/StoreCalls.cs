using Newtonsoft.Json;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

/// <summary>An order, as the store inside the game's server keeps it.</summary>
public sealed record MarbleOrder(string id, string product, bool isOpen, int time);

/// <summary>Each answer tells how many marbles are left, and all orders that are remembered.</summary>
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
