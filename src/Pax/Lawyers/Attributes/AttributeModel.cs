namespace Torvane.Pax.Lawyers;

/// <summary>A talent of one lawyer. Its value depends on the reputation level that the practice had when the talent was drawn.</summary>
public sealed class AttributeModel(AttributeStaticModel staticModel, string uniqueId, int reputationLevel)
{
    public readonly AttributeStaticModel StaticModel = staticModel;
    public readonly string UniqueID = uniqueId;

    /// <summary>Reputation level of the practice when the talent was drawn, counted from 1 as on the screen.</summary>
    public readonly int ReputationLevel = reputationLevel;

    public float Value { get; } =
        Math.Max(0, Math.Min(staticModel.baseValue + staticModel.multiplier * reputationLevel, staticModel.max));

    public AttributePersistentModel Save() =>
        new() { id = StaticModel.id, value = Value, reputationLevel = ReputationLevel, uniqueId = UniqueID };
}

/// <summary>Record of a talent in the save.</summary>
public sealed class AttributePersistentModel
{
    public string id = "";

    /// <summary>The talent's value when the game was saved. The game only writes this, and calculates it anew when it loads the talent.</summary>
    public float value;
    public int reputationLevel = -1;
    public string uniqueId = "";
}
