namespace Torvane.Core;

public class ChestStaticModel
{
    public string id = "";
    public string gacha = "";
    public int time_to_open;
    public string icon = "";
    public string name = "";
}

public class ChestDynamicModel
{
    public string? id;
    public string? templateId;
    public string? arena;
    public bool isOpening;
    public DateTime startOpenTime = DateTime.UnixEpoch;
    public DateTime finishOpenTime = DateTime.UnixEpoch;
}
