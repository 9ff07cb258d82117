namespace Torvane.Core;

/// <summary>A group of quests that the player has: when it began, when new quests replace it, and the ids of its quests.</summary>
public class QuestGroupDynamicModel
{
    public string id = null!;
    public string template_id = null!;
    public long start_date;
    public long end_date;
    public string[]? quests;
}
