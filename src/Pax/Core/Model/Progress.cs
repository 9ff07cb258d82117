namespace Torvane.Core;

public class ProgressDynamicModel
{
    public string id = null!;
    public int currentLevel;
}

public class Progress(ProgressDynamicModel data) : IModel
{
    public ProgressDynamicModel Data => data;
    public string Id { get => data.id; set => data.id = value; }
}
