namespace Torvane.Core;

public class ProgressDynamicModel
{
    public string? id;
    public int currentLevel;
}
