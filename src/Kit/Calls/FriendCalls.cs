using Newtonsoft.Json;

namespace Torvane.Online.Friends;

public class CallRefresh() : CallBase("Friends/Refresh");

public class CallInvite() : CallBase("Friends/Invite")
{
    public string FullNick { set => callParameters.Add("nick", value); }
}

public class CallAccept() : CallBase("Friends/Accept")
{
    public string FullNick { set => callParameters.Add("nick", value); }
    public string MessageId { set => AddParameter("message_id", value); }
}

public class CallCancel() : CallBase("Friends/Cancel")
{
    public string FullNick { set => callParameters.Add("nick", value); }
    public string MessageId { set => AddParameter("message_id", value); }
}

public class CallRemove() : CallBase("Friends/Delete")
{
    public string[] FriendsNicks { set => AddParameter("nicks", value); }
}

public class CallSendGift() : CallBase("Friends/SendGift")
{
    public string FullNick { set => AddParameter("nick", value); }
}

public class CallAddMessage() : CallBase("/ChatService/AddMessage")
{
    public string channel { set => AddParameter("channel", value); }
    public string message { set => AddParameter("message", value); }
}

public class CallGetHistory() : CallBase("/ChatService/GetHistory")
{
    public string channel { set => AddParameter("channel", value); }
    [JsonProperty] public string[] chat_history { get; private set; } = [];
}
