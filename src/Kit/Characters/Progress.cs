namespace Torvane.Core;

public class Progress(ProgressDynamicModel data) : IModel
{
    public ProgressDynamicModel Data => data;
    public string Id { get => data.id; set => data.id = value; }
}
