
namespace Torvane.Pax.Game;

/// <summary>How many gifts of which rarity a lawyer brings. The lists run side by side.</summary>
public sealed class DraftStaticModel
{
    public string id = "";
    public int weight;
    public int[] quantity = [];
    public eRarity[] rarity = [];
}
