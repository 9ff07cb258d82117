namespace Torvane.Stats;

/// <summary>Values by their kind. What nobody gave anything to is 0.</summary>
public sealed class StatsController<TKey> where TKey : struct, Enum
{
    private readonly Dictionary<TKey, Stat> _stats = [];
    private readonly List<Stat> _all = [];

    public Stat this[TKey type] => GetStat(type);

    public Stat GetStat(TKey type)
    {
        if (_stats.TryGetValue(type, out var known)) return known;
        _all.Add(known = new Stat());
        return _stats[type] = known;
    }

    public float Total(TKey type) => _stats.GetValueOrDefault(type)?.TotalValue ?? 0;
    public IEnumerable<KeyValuePair<TKey, Stat>> Find(Predicate<Stat> filter) => _stats.Where(pair => filter(pair.Value));

    /// <summary>Whoever hears that a value has changed may ask for one that nobody had yet.</summary>
    public void Tick(float deltaTime)
    {
        for (int i = 0, count = _all.Count; i < count; i++) _all[i].Tick(deltaTime);
    }
}
