namespace Torvane.Stats;

/// <summary>Values by their kind. What nobody gave anything to is 0.</summary>
public sealed class StatsController<TKey> where TKey : struct, Enum
{
    private readonly OrderedDictionary<TKey, Stat> _stats = [];

    public Stat this[TKey type] => GetStat(type);
    public Stat GetStat(TKey type) => _stats.TryGetValue(type, out var known) ? known : _stats[type] = new Stat();
    public float Total(TKey type) => _stats.GetValueOrDefault(type)?.TotalValue ?? 0;
    public IEnumerable<KeyValuePair<TKey, Stat>> Find(Predicate<Stat> filter) => _stats.Where(pair => filter(pair.Value));

    /// <summary>No foreach: a listener may ask for a value that nobody had yet, which adds one.</summary>
    public void Tick(float deltaTime)
    {
        for (int i = 0, count = _stats.Count; i < count; i++) _stats.GetAt(i).Value.Tick(deltaTime);
    }
}
