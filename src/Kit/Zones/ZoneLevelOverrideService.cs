namespace Torvane.Zones;

/// <summary>Which look a level has, when there are fewer looks than levels.</summary>
public sealed class ZoneLevelOverrideService
{
    private readonly SortedList<int, int> _finalLevels = [];

    public void Add(int originalLevel, int finalLevel) => _finalLevels[originalLevel] = finalLevel;

    /// <summary>The looks of level 1 and up.</summary>
    public void Add(int[] levels)
    {
        for (var i = 0; i < levels.Length; i++) Add(i + 1, levels[i]);
    }

    public void Remove(int originalLevel) => _finalLevels.Remove(originalLevel);
    public void Clear() => _finalLevels.Clear();

    /// <summary>Levels that nobody named are as far from their look as the last named one, or else the first one.</summary>
    public int FindFinalLevel(int level)
    {
        if (_finalLevels.Count == 0) return level;
        if (_finalLevels.TryGetValue(level, out var final)) return final;
        var last = _finalLevels.Count - 1;
        if (level > _finalLevels.Keys[last]) return level + Offset(last);
        return level > _finalLevels.Keys[0] ? level + Offset(0) : level;
    }

    private int Offset(int index) => _finalLevels.Values[index] - _finalLevels.Keys[index];
}
