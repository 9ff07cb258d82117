namespace Torvane.Pax.Game;

/// <summary>A subject of research. In the lists of costs, times and reputation levels, index 0 is for the first level.</summary>
public sealed class InvestigationStaticModel
{
    public string id = "";
    public int maxLevel;
    public string subtype = "";
    public string parentId = "";
    public int parentLevel;
    public double[] unlockCost = [];

    /// <summary>Seconds that the research of each level takes.</summary>
    public int[] unlockTime = [];

    /// <summary>The reputation level, as the player sees it, that each level requires.</summary>
    public int[] requiredReputationLevel = [];

    /// <summary>Ids of the zones that must all be built before any level can be researched.</summary>
    public string[] zonesRequired = [];
    public string statisticId = "";

    /// <summary>How much each level adds to the bonus that <see cref="statisticId"/> names.</summary>
    public float statisticValue;
    public string iconName = "";
    public string secondaryIconName = "";
    public string valueFormat = "";

    /// <summary>The reputation level, as the player sees it, that this level of research requires. Levels of research begin at 1.</summary>
    public int GetReputationFor(int level) => requiredReputationLevel is { Length: > 0 } levels
        ? levels[Math.Clamp(level - 1, 0, levels.Length - 1)] : 0;
}
