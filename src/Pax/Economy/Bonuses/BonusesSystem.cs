namespace Torvane.Pax.Economy;

/// <summary>
/// The bonuses that hold for the whole practice. They aren't saved: research and the reputation shop give them again at each
/// start.
/// </summary>
public sealed class BonusesSystem
{
    private StatsController<eBonusType> _stats = new();

    public void Initialize() => _stats = new StatsController<eBonusType>();
    public float GetBonus(eBonusType type) => _stats.Total(type);

    /// <summary>What its owner gives now, in place of what it gave before. A word that is no bonus gives nothing.</summary>
    public void UpdateBonus(object owner, string statisticId, float value)
    {
        var type = BonusNames.Parse(statisticId);
        if (type != eBonusType.UNKNOWN) _stats.GetStat(type).Set(owner, value);
    }
}
