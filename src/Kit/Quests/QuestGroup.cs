namespace Torvane.Core;

/// <summary>A group of the player's quests. <see cref="Frameworks.Quests.Warehouses.QuestsGroupsWarehouse"/> fills <see cref="Quests"/>.</summary>
public class QuestGroup(QuestGroupStaticModel template, QuestGroupDynamicModel data) : IModel
{
    public delegate QuestGroup Factory(QuestGroupStaticModel template, QuestGroupDynamicModel data);

    public QuestGroupStaticModel Template => template;
    public QuestGroupDynamicModel Data => data;

    /// <summary>The quests by the id of the player's record, not of the template.</summary>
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
