namespace Torvane.Core;

/// <summary>A quest group in play. Its warehouse fills in the quests once they are known.</summary>
public class QuestGroup(QuestGroupStaticModel template, QuestGroupDynamicModel data) : IModel
{
    public delegate QuestGroup Factory(QuestGroupStaticModel template, QuestGroupDynamicModel data);

    public QuestGroupStaticModel Template => template;
    public QuestGroupDynamicModel Data => data;

    /// <summary>By the id of the player's quest.</summary>
    public Dictionary<string, Quest> Quests { get; set; } = [];

    public string Id { get => data.id; set => data.id = value; }
    public long StartTime => template.start_date;
    public long EndTime => template.end_date;
    public bool ActiveOnRegister => template.active_on_register;
    public int ActiveQuests => template.active_quests;
    public string ManagerId => template.manager;
    public string ManagerParameter => template.manager_parameter;
    public long StartedTime => data.start_date;
    public long RefreshTime => data.end_date;
}
