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
}
