using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.Pax.Economy;

/// <summary>
/// The quests of this game: the main goals, the quests of each breed, and the daily presents, which <see cref="DailyPrizesSystem"/> claims.
/// </summary>
public sealed class PaxQuestSystem(
    Func<QuestOperator> makeOperator, IQuestDataService data, IAnalyticsProvider analytics,
    PaxQuestSystemDescriptionService descriptions, World world, GameSystem game) : QuestSystem(makeOperator, world)
{
    [NeedsRow("questGroups")] public const string GAME_QUEST_GROUP_ID = "PAX2_GROUP";

    /// <summary>The main goals, which the menu of goals shows. Null while no quests are loaded.</summary>
    public QuestGroupController? ActiveQuestGroup => GetQuestGroup(GAME_QUEST_GROUP_ID);

    public override void Initialize(IReadOnlyCollection<string>? groups = null)
    {
        base.Initialize(groups);
        RefreshAllGroups();
    }

    /// <summary>
    /// Claims a quest's reward from the server, and saves the game. Calls back with the quest, whose reward the caller must hand over, or with null
    /// if it can't be claimed.
    /// </summary>
    public void ClaimQuest(string questId, Action<QuestController?> handOverRewardIfClaimed)
    {
        var group = data.GetQuestGroupList().Select(GetQuestGroup)
            .FirstOrDefault(group => group?.Quests.ContainsKey(questId) == true);
        if (group is null)
        {
            handOverRewardIfClaimed(null);
            return;
        }
        group.Claim(questId, quest =>
        {
            try
            {
                if (quest is null) return;
                var isRepeatingAndOpenAgain = group.Quests.ContainsKey(questId);
                if (!isRepeatingAndOpenAgain) quest.model.is_claimed = true;
                if (group == ActiveQuestGroup) SendQuestClaimedAnalyticsEvent(quest.GetStaticModel());
                RefreshAndSave();
            }
            finally { handOverRewardIfClaimed(quest); }
        });
    }

    private void RefreshAndSave()
    {
        RefreshAllGroups();
        Save(); // Stores nothing in this game. Only goals that count from their own start would need it.
        game.SaveGame();
    }

    private void SendQuestClaimedAnalyticsEvent(QuestStaticModel row)
    {
        analytics.SendEvent(new DesignEvent(row.id, null, ["Quests", "Claimed"]));
        foreach (var (resource, amount) in row.reward_resource.Zip(row.reward_amount))
            analytics.SendEvent(new ResourceEvent(ResourceEvent.EType.Addition, "Quest", row.id, amount, resource));
    }

    public bool TryGetGroupControllerForQuestId(string questId, out QuestGroupController? groupController, out string groupId)
    {
        foreach (var id in data.GetQuestGroupList())
        {
            if (GetQuestGroup(id) is not { } group || !group.QuestsOrder.Contains(questId)) continue;
            groupController = group;
            groupId = id;
            return true;
        }
        World.Log.Error($"could not find questgroup for quest with id = {questId}");
        groupController = null;
        groupId = "";
        return false;
    }

    public string GetQuestDescription(string questId)
    {
        foreach (var id in data.GetQuestGroupList())
            if (GetQuestGroup(id) is { } group && group.Quests.TryGetValue(questId, out var quest))
                return descriptions.Describe(quest.GetStaticModel(), group.model!);
        World.Log.Error($"could not find quest with id = {questId} in any quest group");
        return "";
    }

    public string GetQuestDescription(QuestController quest) =>
        TryGetGroupControllerForQuestId(quest.model.id, out var group, out _)
            ? descriptions.Describe(quest.GetStaticModel(), group!.model!) : descriptions.DescribeMain(quest.GetStaticModel());
}

/// <summary>Saves nothing, since progress is computed from counters, which are saved.</summary>
public sealed class PaxQuestPersistentService : IQuestPersistentService
{
    public void StartSave() { }
    public void EndSave() { }
    public QuestDynamicModel? LoadQuest(string questId) => null;
    public void SaveQuest(string questId, QuestDynamicModel model) { }
}
