
namespace Torvane.Pax.Game;

/// <summary>
/// How many talents a new lawyer gets: `quantity[i]` of the rarity `rarity[i]`. One row is drawn for each lawyer, among those with the same beginning
/// of their ids, such as DRAFT_1 to DRAFT_4.
/// </summary>
public sealed class DraftStaticModel
{
    public string id = "";
    public int weight;

    public int[] quantity = [];
    public eRarity[] rarity = [];
}
