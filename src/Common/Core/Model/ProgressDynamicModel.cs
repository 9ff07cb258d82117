namespace Torvane.Core;

/// <summary>
/// How far the player has got in one part of the game, such as a guide. The game defines what the levels mean; the server only stores them.
/// </summary>
public class ProgressDynamicModel
{
    public string id = null!;
    public int currentLevel;
}
