using Newtonsoft.Json;
using Torvane.Core;

namespace Torvane.Online;

public sealed class QuestClaimCallData
{
    public List<GachaPrizesModel> gacha = [];
}

public class CallQuestsClaim() : CallBase("/Quests/Claim")
{
    public string QuestGroup { set => AddParameter("quest_group", value); }
    public string QuestId { set => AddParameter("quest_id", value); }
    public string variant { set => AddParameter("variant", value); }
    [JsonProperty] public QuestClaimCallData questGachaReward { get; } = new();
}
