using System.Collections;

namespace Torvane.RPG.Stats;

/// <summary>The stats of a character, one of each type. A modifier that is added or removed here goes to the stat of its type.</summary>
public sealed class StatsCollection(IEnumerable<IStat> members) : IEnumerable<IStat>
{
    private readonly OrderedDictionary<StatType, IStat> stats = new(members.Select(stat => KeyValuePair.Create(stat.Type, stat)));

    public void AddStat(IStat stat) => stats[stat.Type] = stat;

    public void AddStats(IEnumerable<IStat> added)
    {
        foreach (var stat in added) AddStat(stat);
    }

    public IStat GetStat(StatType statType) => stats.GetValueOrDefault(statType, Stat.NullStat);
    public bool HasStat(StatType statType) => stats.ContainsKey(statType);
    public void AddModifier(StatModifier modifier) => GetStat(modifier.type).AddModifier(modifier);
    public void RemoveModifier(StatModifier modifier) => GetStat(modifier.type).DeleteModifier(modifier);

    public void AddModifierList(IEnumerable<StatModifier> modifiers)
    {
        foreach (var modifier in modifiers) AddModifier(modifier);
    }

    public void RemoveModifierList(IEnumerable<StatModifier> modifiers)
    {
        foreach (var modifier in modifiers) RemoveModifier(modifier);
    }

    public void ClearModifiersOfStat(StatType type) => GetStat(type).ClearModifiers();
    public void Clear() => stats.Clear();

    public IEnumerator<IStat> GetEnumerator() => stats.Values.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
