using Newtonsoft.Json;
using Torvane.Core;
using Torvane.Messaging;

namespace Torvane.Online;

public sealed record EventGachaCallSuccessful(GachaPrizesModel[] prizes) : IMessageBusEvent;

/// <summary>A reply with prizes, which the bus hears of before the caller does.</summary>
public abstract class CallWithPrizes(string command) : CallBase(command)
{
    [JsonProperty] public GachaPrizesModel[] prizes { get; private set; } = [];

    protected override void OnTerminatedOk()
    {
        MessageBus.Notify(new EventGachaCallSuccessful(prizes));
        base.OnTerminatedOk();
    }
}

public class CallSpinLaunch() : CallWithPrizes("/Spin/Launch")
{
    public string spin { set => AddParameter("spin", value); }
    public string variant { set => AddParameter("variant", value); }
}

/// <summary>A chest is meant by its id; the time is the player's.</summary>
public abstract class CallChestsBase(string command) : CallWithPrizes(command)
{
    public string Id { set => AddParameter("id", value); }
    public int Time { set => AddParameter("time", $"{value}"); }
}

public class CallOpenInstantly() : CallChestsBase("/ChestsService/OpenInstantly");
public class CallFinishOpen() : CallChestsBase("/ChestsService/FinishOpen");
public class CallFinishOpenInstantly() : CallChestsBase("/ChestsService/FinishOpenInstantly");
public class CallFinishOpenFree() : CallChestsBase("/FreeChestsService/FinishOpen");

/// <summary>Begins to open a chest: no prizes yet.</summary>
public class CallStartOpen() : CallBase("/ChestsService/StartOpen")
{
    public string Id { set => AddParameter("id", value); }
    public int Time { set => AddParameter("time", $"{value}"); }
}
