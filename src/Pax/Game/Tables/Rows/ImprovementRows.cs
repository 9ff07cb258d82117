namespace Torvane.Pax.Game;

/// <summary>A piece of furniture that can be bought and raised.</summary>
public sealed class ImprovementStaticModel
{
    public string id = "";

    /// <summary>What it starts with when its room is first built.</summary>
    public int initialLevel;
    public int maxLevel;
    public float initialPrice;
    public float priceFactor;

    /// <summary>By current level. The single entry 0 stands for the formula.</summary>
    public float[] forcedPrices = [];
    public string statisticId = "";
    public string roomElementId = "";

    /// <summary>Bonus per level.</summary>
    public float statisticValue;
    public string iconName = "";
    public string localizationKey = "";
    public string descriptionKey = "";
    public string requiredInvestigationId = "";
    public int requiredInvestigationLevel;

    /// <summary>A zone type for what builds zones, a paper for what stands in the shop.</summary>
    public string extraData = "";
}

/// <summary>All furniture of one level of a room. The prize lists run side by side.</summary>
public sealed class ImprovementTierStaticModel
{
    public string id = "";
    public string[] improvements = [];

    /// <summary>From 0 to 1, rising.</summary>
    public float[] progressPrizes = [];
    public int[] prize = [];
    public string[] prizeResource = [];
}
