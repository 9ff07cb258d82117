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
    public string id = null!;
    public string templateId = null!;
    public string? arena;
    public bool isOpening;
    public DateTime startOpenTime = DateTime.UnixEpoch;
    public DateTime finishOpenTime = DateTime.UnixEpoch;
}

public delegate ChestModel ChestFactory();

public class ChestModel
{
    public ChestDynamicModel? data { get; set; }
    public ChestStaticModel? template { get; set; }

    public void Init(ChestDynamicModel newData, ChestStaticModel newTemplate)
    {
        data = newData;
        template = newTemplate;
    }
}
