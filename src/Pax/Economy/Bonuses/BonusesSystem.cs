namespace Torvane.Pax.Economy;

/// <summary>
/// Holds the bonuses that apply to the whole practice. They come from research and from the upgrades that rosettes buy, and aren't saved:
/// both set their bonuses again at each start.
/// </summary>
public sealed class BonusesSystem
{
    private StatsController<eBonusType> _stats = new();

    public void Initialize() => _stats = new StatsController<eBonusType>();
    public float GetBonus(eBonusType type) => _stats.Total(type);

    /// <summary>Sets what the owner adds to a bonus, in place of what it added before. Does nothing if there is no bonus of this name.</summary>
    /// <param name="owner">The research or upgrade that gives the bonus.</param>
    /// <param name="statisticId">Name of an <see cref="eBonusType"/>.</param>
    public void UpdateBonus(object owner, string statisticId, float value)
    {
        var type = BonusNames.Parse(statisticId);
        if (type != eBonusType.UNKNOWN) _stats.GetStat(type).Set(owner, value);
    }
}
