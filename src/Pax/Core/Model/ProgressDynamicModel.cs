namespace Torvane.Core;

/// <summary>How far the player has come in something that the server doesn't know, as a guide.</summary>
public class ProgressDynamicModel
{
    public string id = null!;
    public int currentLevel;
}
