namespace Torvane.Zones;

/// <summary>Finds the model for each level of one zone, which can have fewer models than levels.</summary>
public sealed class ZoneLevelOverrideService
{
    private readonly SortedList<int, int> _modelOfLevel = [];

    public void Add(int originalLevel, int finalLevel) => _modelOfLevel[originalLevel] = finalLevel;

    /// <summary>Sets which model the zone has at level 1, at level 2, and so on.</summary>
    public void Add(int[] levels)
    {
        for (var i = 0; i < levels.Length; i++) Add(i + 1, levels[i]);
    }

    public void Remove(int originalLevel) => _modelOfLevel.Remove(originalLevel);
    public void Clear() => _modelOfLevel.Clear();

    /// <summary>
    /// Returns the number of the model for a level. Levels above the last one with a set number continue from it: if level 5 has model 3, level 6 has
    /// model 4. Levels between set ones continue from the lowest set level. A level below all of them has the model with its own number.
    /// </summary>
    public int FindFinalLevel(int level)
    {
        if (_modelOfLevel.Count == 0) return level;
        if (_modelOfLevel.TryGetValue(level, out var model)) return model;
        const int first = 0;
        var last = _modelOfLevel.Count - 1;
        if (level > _modelOfLevel.Keys[last]) return level + ModelMinusLevelAt(last);
        return level > _modelOfLevel.Keys[first] ? level + ModelMinusLevelAt(first) : level;
    }

    private int ModelMinusLevelAt(int index) => _modelOfLevel.Values[index] - _modelOfLevel.Keys[index];
}
