namespace Torvane.Pax.Game;

public sealed class ReputationUpgradeStaticModel
{
    public string id = "";
    public int initialLevel;
    public int maxLevel;
    public string statisticId = "";

    /// <summary>Bonus per level.</summary>
    public float statisticValue;
    public int costBase;
    public float costFactor;

    /// <summary>By current level. The single entry 0 stands for the formula.</summary>
    public int[] forcedCost = [];

    /// <summary>The reputation, as the player sees it, from which it is offered.</summary>
    public int rank;
    public string iconName = "";
    public string name = "";
    public string description = "";
    public string valueFormat = "";
}
