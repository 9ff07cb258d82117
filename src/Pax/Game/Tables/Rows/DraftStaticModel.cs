
namespace Torvane.Pax.Game;

/// <summary>How many talents a new lawyer gets: `quantity` is the number for the rarity at the same index. `weight` is the row's chance.</summary>
public sealed class DraftStaticModel
{
    public string id = "";
    public int weight;
    public int[] quantity = [];
    public eRarity[] rarity = [];
}
