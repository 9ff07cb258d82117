using Newtonsoft.Json;
using Torvane.Core;

namespace Torvane.Online;

public sealed class CallProgressSet() : CallBase("Progress/Set", ECallSession.WhenSent)
{
    public string chapter { set => AddParameter("chapter", value); }
    public int currentLevel { set => AddParameter("current_level", value); }
}

public sealed class CallQuestsRefresh() : CallBase("/Quests/Refresh");

public sealed class CallInBoxRefresh() : CallBase("/InBox/Refresh");

public sealed class CallInBoxClaim() : CallBase("/InBox/Claim")
{
    public string MessageId { set => AddParameter("message_id", value); }
    [JsonProperty] public List<GachaPrizesModel> prizes { get; } = [];
}

public sealed class CallInBoxDelete() : CallBase("/InBox/Delete")
{
    public string MessageId { set => AddParameter("message_id", value); }
}
