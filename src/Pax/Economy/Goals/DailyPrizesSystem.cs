using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Economy;

/// <param name="questGroupId">The group whose quests are the presents, one for each day.</param>
public sealed record DailyPrizesSettings(string questGroupId);

/// <summary>What a day brings. One that the player doesn't have counts as taken.</summary>
public sealed class DailyPrize(PaxQuestStaticModel row, QuestDynamicModel? quest)
{
    public QuestDynamicModel? Quest => quest;
    public string StaticId => row.id;
    public int RewardOnDay => row.goal_value.At(0, 0);
    public IReadOnlyList<PaxQuestRewardStaticModel> Rewards => row.Rewards;
    public bool CanBeClaimed => quest is { is_completed: true };
    public bool Claimed => quest is not { is_claimed: false };

    /// <summary>Empty for gems and rosettes.</summary>
    public string SkillId => row.rewardExternalId.At(0, "");
}

/// <summary>A present for each day on which the player comes. The server says which of them wait.</summary>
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
    /// All that wait, one after the other, and what each brings. A refused one waits for another day, and the others come all the same.
    /// </summary>
    public async Task<List<(DailyPrize Prize, List<GachaPrizesModel> Gifts)>> ClaimPrizes()
    {
        var claimed = new List<(DailyPrize, List<GachaPrizesModel>)>();
        foreach (var prize in _prizes.Where(prize => prize.CanBeClaimed).ToList())
        {
            var call = calls.Create<CallQuestsClaim>();
            call.QuestGroup = settings.questGroupId;
            call.QuestId = prize.Quest!.id;
            if (await call.Answer()) claimed.Add((prize, call.questGachaReward.gacha));
            else if (call.IsForgotten) break; // The game ends here.
        }
        return claimed;
    }
}
