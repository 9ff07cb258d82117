
namespace Torvane.Pax.Game;

public sealed class ShelterRequirementsConfig : ReputationDeckStaticModel;

/// <summary>How often a guest of the garden needs food, baths and toys. A card of a deck decides which row a new guest gets.</summary>
public sealed class ShelterRequirementsStaticModel
{
    public string id = "";
    public string cardId = "";
    public int[] food = [];
    public int[] hygiene = [];
    public int[] happiness = [];
    public string[] requirements = [];

    /// <summary>How often the guest needs each of <see cref="requirements"/>. The first index is his level of wellness.</summary>
    public int[][] requirementValues = [];
}
