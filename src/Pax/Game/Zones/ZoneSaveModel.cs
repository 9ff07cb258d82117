namespace Torvane.Zones;

public class ZoneSaveModel
{
    public string id = "";
    public string templateId = "";
    public int level;
    public BuildJobSaveModel? buildJob;
}
