namespace Torvane.Pax.Game;

/// <summary>Research. What its lists hold for the current level is what the next one takes.</summary>
public sealed class InvestigationStaticModel
{
    public string id = "";
    public int maxLevel;
    public string subtype = "";
    public string parentId = "";
    public int parentLevel;
    public double[] unlockCost = [];

    /// <summary>In seconds.</summary>
    public int[] unlockTime = [];

    /// <summary>Levels as the player sees them, from 1.</summary>
    public int[] requiredReputationLevel = [];
    public string[] zonesRequired = [];
    public string statisticId = "";

    /// <summary>Bonus per level.</summary>
    public float statisticValue;
    public string iconName = "";
    public string secondaryIconName = "";
    public string valueFormat = "";

    /// <summary>What it takes to look into that level, as the player reads it.</summary>
    public int GetReputationFor(int level) => requiredReputationLevel is { Length: > 0 } levels
        ? levels[Math.Clamp(level - 1, 0, levels.Length - 1)] : 0;
}
