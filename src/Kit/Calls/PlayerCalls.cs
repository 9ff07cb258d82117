using Newtonsoft.Json;
using Torvane.Core;

namespace Torvane.Online;

public class CallProgressSet() : CallBase("Progress/Set", ECallSession.WhenSent)
{
    public string chapter { set => AddParameter("chapter", value); }
    public int currentLevel { set => AddParameter("current_level", value); }
}

public class CallQuestsRefresh() : CallBase("/Quests/Refresh");

public class CallInBoxRefresh() : CallBase("/InBox/Refresh");

public class CallInBoxClaim() : CallBase("/InBox/Claim")
{
    public string MessageId { set => AddParameter("message_id", value); }
    [JsonProperty] public List<GachaPrizesModel> prizes { get; } = [];
}

public class CallInBoxDelete() : CallBase("/InBox/Delete")
{
    public string MessageId { set => AddParameter("message_id", value); }
}
