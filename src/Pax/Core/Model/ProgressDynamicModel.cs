namespace Torvane.Core;

/// <summary>The player's level in one part of the game, such as a guide. The server stores it without knowing its meaning.</summary>
public class ProgressDynamicModel
{
    public string id = null!;
    public int currentLevel;
}
