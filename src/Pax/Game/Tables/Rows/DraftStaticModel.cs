
namespace Torvane.Pax.Game;

/// <summary>The talents of a new lawyer: `quantity` says how many he has of the rarity at the same index of `rarity`.</summary>
public sealed class DraftStaticModel
{
    public string id = "";
    public int weight;
    public int[] quantity = [];
    public eRarity[] rarity = [];
}
