namespace Torvane.Pax.Commerce;

/// <summary>What was bought with gems once and for all, and what the account's grants have brought. Each feature fills in its own.</summary>
public sealed class PurchasesPersistentModel
{
    public bool hasBoughtGemsBuilder;
    public bool hasBoughtGemsInvestigator;
    public int nextTokenSpinTime;

    /// <summary>Ids of grants; null before the practice was ever played.</summary>
    public List<string>? handedOver;
}
