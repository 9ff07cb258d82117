namespace Torvane.Pax.Commerce;

/// <summary>What was bought with gems once and for all, as it is saved.</summary>
public sealed class PurchasesPersistentModel
{
    public bool hasBoughtGemsBuilder;
    public bool hasBoughtGemsInvestigator;
    public int nextTokenSpinTime;
}
