namespace Torvane.Pax.Commerce;

/// <summary>What was bought with gems once and for all, and what the account's grants have brought. Each feature fills in its own.</summary>
public sealed class PurchasesPersistentModel
{
    public bool hasBoughtGemsBuilder;
    public bool hasBoughtGemsInvestigator;
    public int nextTokenSpinTime;

    /// <summary>Ids of grants, by who granted them.</summary>
    public Dictionary<string, List<string>> handedOver = [];
}
