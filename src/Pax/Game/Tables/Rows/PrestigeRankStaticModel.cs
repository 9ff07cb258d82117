namespace Torvane.Pax.Game;

public sealed class PrestigeRankStaticModel
{
    public string id = "";

    /// <summary>Least and most stars, both included.</summary>
    public int[] range = [];
    public float attributeMultiplier;
    public float clientsPerMinute;
    public float vipAmount;
}
