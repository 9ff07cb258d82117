
namespace Torvane.Pax.Game;

public sealed class ShelterRequirementsConfig : ReputationDeckStaticModel;

/// <summary>What a pet needs.</summary>
public sealed class ShelterRequirementsStaticModel
{
    public string id = "";
    public string cardId = "";
    public int[] food = [];
    public int[] hygiene = [];
    public int[] happiness = [];
    public string[] requirements = [];

    /// <summary>For each level of wellness, how often each need must be met.</summary>
    public int[][] requirementValues = [];
}
