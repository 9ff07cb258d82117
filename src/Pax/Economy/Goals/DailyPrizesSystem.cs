using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Economy;

/// <param name="questGroupId">Id of the quest group whose quests are the presents, one for each day.</param>
public sealed record DailyPrizesSettings(string questGroupId);

/// <summary>The present of one day, which is a quest of the server.</summary>
/// <param name="quest">The player's record; without one, the present counts as claimed.</param>
public sealed class DailyPrize(PaxQuestStaticModel row, QuestDynamicModel? quest)
{
    public QuestDynamicModel? Quest => quest;
    public string StaticId => row.id;
    public int RewardOnDay => row.goal_value.At(0, 0);
    public IReadOnlyList<PaxQuestRewardStaticModel> Rewards => row.Rewards;
    public bool CanBeClaimed => quest is { is_completed: true };
    public bool Claimed => quest is not { is_claimed: false };

    /// <summary>Id of the skill that the present contains; empty for gems and rosettes.</summary>
    public string SkillId => row.rewardExternalId.At(0, "");
}

/// <summary>Gives the player a present for each day on which he plays. The server decides which presents are waiting.</summary>
public sealed class DailyPrizesSystem(
    DailyPrizesSettings settings, PaxGameStaticModel rows, PaxGameDynamicModel records, CallFactory calls)
{
    private readonly List<DailyPrize> _prizes = [];

    public IReadOnlyList<DailyPrize> Prizes => _prizes;
    public bool AnyPrizeToClaim => _prizes.Exists(prize => prize.CanBeClaimed);

    public void Initialize()
    {
        _prizes.Clear();
        var quests = records.Quests.Select(records.GetQuest).ToList();
        foreach (var id in rows.GetQuestGroup(settings.questGroupId)?.quests ?? [])
            if (rows.GetPaxQuest(id) is { } row) _prizes.Add(new DailyPrize(row, quests.Find(quest => quest?.template_id == id)));
    }

    /// <summary>
    /// Claims all waiting presents from the server, one after the other. Returns those that were granted, with their contents, which the caller must
    /// hand over. A refused present goes on waiting, and the next ones are claimed all the same.
    /// </summary>
    public async Task<List<(DailyPrize Prize, List<GachaPrizesModel> Gifts)>> ClaimPrizesToHandOver()
    {
        var claimed = new List<(DailyPrize, List<GachaPrizesModel>)>();
        foreach (var prize in _prizes.Where(prize => prize.CanBeClaimed).ToList())
        {
            var call = calls.Create<CallQuestsClaim>();
            call.QuestGroup = settings.questGroupId;
            call.QuestId = prize.Quest!.id;
            if (await call.TrySend())
            {
                claimed.Add((prize, call.questGachaReward.gacha));
                continue;
            }
            if (call.IsForgotten) break; // The game restarts, or the player has logged in on another device.
        }
        return claimed;
    }
}
