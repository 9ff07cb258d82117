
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

    /// <summary>By the guest's level of wellness, the number of times that he needs each of <see cref="requirements"/>.</summary>
    public int[][] requirementValues = [];
}
