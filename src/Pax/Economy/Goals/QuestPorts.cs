using Torvane.Core;

namespace Torvane.Pax.Economy;

/// <summary>
/// Returns the present value of what a quest's goal counts, such as the number of won cases. The column goal_check contains the key under which the
/// checker is registered.
/// </summary>
public interface IGoalChecker { int GetActualValue(string parameter); }

/// <summary>Called by quests when a goal or the whole quest is completed.</summary>
public interface IQuestEventListener
{
    void OnQuestComplete(QuestController quest);
    void OnQuestGoalCompleted(QuestController quest, int goalIndex);
}

/// <summary>Saves and loads the progress of quests. In this game, <see cref="PaxQuestPersistentService"/> does nothing.</summary>
public interface IQuestPersistentService
{
    void StartSave();
    void EndSave();
    QuestDynamicModel? LoadQuest(string questId);
    void SaveQuest(string questId, QuestDynamicModel model);
}

/// <summary>Reads quests and their groups from the tables (definitions) and from the player's account (server models).</summary>
public interface IQuestDataService
{
    QuestStaticModel? GetQuestDefinition(string staticId);
    QuestDynamicModel? GetQuestServerModel(string questId);
    List<string> GetQuestGroupList();
    QuestGroupDynamicModel? GetQuestGroupServerModel(string groupId);
}

public sealed class QuestDataServiceCore(IGameStaticModel rows, IGameDynamicModel records) : IQuestDataService
{
    public QuestStaticModel? GetQuestDefinition(string staticId) => rows.GetQuest(staticId);
    public QuestDynamicModel? GetQuestServerModel(string questId) => records.GetQuest(questId);
    public List<string> GetQuestGroupList() => [.. records.QuestsGroups];
    public QuestGroupDynamicModel? GetQuestGroupServerModel(string groupId) => records.GetQuestGroup(groupId);
}

/// <summary>Reads a goal's value from <see cref="StatisticsSystem"/>: the int counter or, if that is 0, the float or double of this name.</summary>
public sealed class GoalStatisticChecker(StatisticsSystem statistics) : IGoalChecker
{
    public const string Id = "CHECK_STATISTIC";

    public int GetActualValue(string parameter)
    {
        var intValue = statistics.GetInt(parameter);
        if (intValue != 0) return intValue;
        var floatValue = statistics.GetFloat(parameter);
        return floatValue != 0 ? (int)floatValue : (int)statistics.GetDouble(parameter);
    }
}
