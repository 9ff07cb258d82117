namespace Torvane.Pax.Game;

public enum eRarity { COMMON = 1, RARE, EPIC, TOKENS, TRAINING }

/// <summary>A gift of a lawyer.</summary>
public sealed class AttributeStaticModel
{
    public string id = "";
    public eRarity rarity;

    /// <summary>No longer given; <see cref="related"/> takes its place.</summary>
    public bool legacy;

    /// <summary>Only for lawyers of the travelling merchant.</summary>
    public bool merchant;

    /// <summary>Levels as the player sees them, both included.</summary>
    public int minReputationIncl;
    public int maxReputationIncl;
    public string Icon = "";
    public float baseValue;
    public float multiplier;
    public string statToImprove = "";
    public int weight;
    public float max;
    public string zoneRequired = "";
    public string localization = "";
    public string related = "";
}
