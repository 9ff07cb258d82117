namespace Torvane.Core;

/// <summary>The player's copy of a quest group: since when it runs, when it refreshes, and its quests.</summary>
public class QuestGroupDynamicModel
{
    public string id = null!;
    public string template_id = null!;
    public long start_date;
    public long end_date;
    public string[]? quests;
}
