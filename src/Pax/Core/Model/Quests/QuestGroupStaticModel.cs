namespace Torvane.Core;

public class QuestGroupStaticModel
{
    public string id = "";

    // Seconds since 1970. Groups that never end lie beyond what 32 bits can hold.
    public long start_date;
    public long end_date;

    public bool active_on_register;
    public int active_quests;
    public string manager = "";
    public string[] quests = [];
    public string manager_parameter = "";
}
