namespace Torvane.Pax.Game;

public sealed class ReputationUpgradeStaticModel
{
    public string id = "";
    public int initialLevel;
    public int maxLevel;
    public string statisticId = "";

    /// <summary>How much each level adds to the bonus that <see cref="statisticId"/> names.</summary>
    public float statisticValue;
    public int costBase;
    public float costFactor;

    /// <summary>
    /// Price in rosettes of the next level, at the index of the current level. A single 0 means that costBase and costFactor give it.
    /// </summary>
    public int[] forcedCost = [];

    /// <summary>The reputation level, as the player sees it, from which on he can buy this upgrade.</summary>
    public int rank;
    public string iconName = "";
    public string name = "";
    public string description = "";
    public string valueFormat = "";
}
