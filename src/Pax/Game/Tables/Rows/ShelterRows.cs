
namespace Torvane.Pax.Game;

public sealed class ShelterRequirementsConfig : ReputationDeckStaticModel;

/// <summary>How often a shelter pet needs food, baths and toys. A card of a deck decides which row a new pet gets.</summary>
public sealed class ShelterRequirementsStaticModel
{
    public string id = "";
    public string cardId = "";
    public int[] food = [];
    public int[] hygiene = [];
    public int[] happiness = [];
    public string[] requirements = [];

    /// <summary>
    /// How often the pet needs each of <see cref="requirements"/>. The first index is the pet's level of wellness, the second is that of the
    /// requirement.
    /// </summary>
    public int[][] requirementValues = [];
}
