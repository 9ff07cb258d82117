namespace Torvane.Core;

public class QuestGroupStaticModel
{
    public string id = "";

    // Unix seconds. They need 64 bits, since groups that never end have a date that is too far away for 32 bits.
    public long start_date;
    public long end_date;

    public bool active_on_register;
    public int active_quests;
    public string manager = "";
    public string[] quests = [];
    public string manager_parameter = "";
}
