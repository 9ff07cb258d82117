namespace Torvane.Pax.Economy;

/// <summary>A value that is the sum of what its owners give to it.</summary>
public sealed class Stat
{
    private readonly List<(object Owner, float Value)> _modifiers = [];

    public float TotalValue { get; private set; }

    /// <summary>In place of what this owner gave before.</summary>
    public void Set(object owner, float value)
    {
        _modifiers.RemoveAll(modifier => ReferenceEquals(modifier.Owner, owner));
        _modifiers.Add((owner, value));
        TotalValue = 0;
        foreach (var (_, part) in _modifiers) TotalValue += part;
    }
}

/// <summary>The bonuses of the whole practice, or of one room. What nobody gave anything to is 0.</summary>
public sealed class StatsController
{
    private readonly Dictionary<eBonusType, Stat> _stats = [];

    public Stat GetStat(eBonusType type) => _stats.TryGetValue(type, out var known) ? known : _stats[type] = new Stat();
    public float Total(eBonusType type) => _stats.GetValueOrDefault(type)?.TotalValue ?? 0;
}
