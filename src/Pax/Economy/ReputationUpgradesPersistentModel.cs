namespace Torvane.Pax.Economy;

/// <summary>What was bought in the reputation shop, as it is saved.</summary>
public sealed class ReputationUpgradesPersistentModel;
