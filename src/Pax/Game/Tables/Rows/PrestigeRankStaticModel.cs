namespace Torvane.Pax.Game;

public sealed class PrestigeRankStaticModel
{
    public string id = "";

    /// <summary>The fewest and the most stars with which the practice has this rank.</summary>
    public int[] range = [];
    public float attributeMultiplier;
    public float clientsPerMinute;
    public float vipAmount;
}
