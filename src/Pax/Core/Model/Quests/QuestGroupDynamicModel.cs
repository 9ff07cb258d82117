namespace Torvane.Core;

/// <summary>The player's copy of a quest group: since when it runs, when it refreshes, and its quests.</summary>
public class QuestGroupDynamicModel
{
    public string? id;
    public string? template_id;
    public long start_date;
    public long end_date;
    public string[]? quests;
}
