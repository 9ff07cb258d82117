using Torvane.Core;

namespace Torvane.Pax.Economy;

/// <summary>Finds out how far a goal is. Rows name it by the key under which it is registered.</summary>
public interface IGoalChecker { int GetActualValue(string parameter); }

/// <summary>Told by goals as they are counted.</summary>
public interface IQuestEventListener
{
    void OnQuestComplete(QuestController quest);
    void OnQuestGoalCompleted(QuestController quest, int goalIndex);
}

/// <summary>Where a game may keep how far its goals are.</summary>
public interface IQuestPersistentService
{
    void StartSave();
    void EndSave();
    QuestDynamicModel? LoadQuest(string questId);
    void SaveQuest(string questId, QuestDynamicModel model);
}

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

/// <summary>A counter of what the player has done, whatever kind of number it is.</summary>
public sealed class GoalStatisticChecker(StatisticsSystem statistics) : IGoalChecker
{
    public const string Id = "CHECK_STATISTIC";

    public int GetActualValue(string parameter)
    {
        if (statistics.GetInt(parameter) is var whole and not 0) return whole;
        if (statistics.GetFloat(parameter) is var small and not 0) return (int)small;
        return (int)statistics.GetDouble(parameter);
    }
}
