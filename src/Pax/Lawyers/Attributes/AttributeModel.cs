namespace Torvane.Pax.Lawyers;

/// <summary>A gift of one lawyer. How much it is worth depends on the practice's reputation when it was drawn.</summary>
public sealed class AttributeModel(AttributeStaticModel staticModel, string uniqueId, int reputationLevel)
{
    public readonly AttributeStaticModel StaticModel = staticModel;
    public readonly string UniqueID = uniqueId;

    /// <summary>The reputation when it was drawn, as the player read it.</summary>
    public readonly int ReputationLevel = reputationLevel;

    public float Value { get; } =
        Math.Max(0, Math.Min(staticModel.baseValue + staticModel.multiplier * reputationLevel, staticModel.max));

    public AttributePersistentModel Save() =>
        new() { id = StaticModel.id, value = Value, reputationLevel = ReputationLevel, uniqueId = UniqueID };
}

public sealed class AttributePersistentModel
{
    public string id = "";

    /// <summary>Only for whoever reads a save; it is worked out anew.</summary>
    public float value;
    public int reputationLevel = -1;
    public string uniqueId = "";
}
