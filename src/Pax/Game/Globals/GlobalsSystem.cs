using Pax.Engine;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Globals;

/// <summary>A row of the table `globals`: a tuning value, in the field of its type. What the row lacks is 0, false or an empty text.</summary>
public sealed class GlobalStaticModel
{
    public string id = "";
    public bool boolValue;
    public float floatValue;
    public int intValue;
    public string stringValue = "";
}

/// <summary>Reads the tuning values of the table `globals` by key. A missing key is logged and gives 0, false or an empty text.</summary>
public interface IGlobalsSystem
{
    int GetInt(string id);
    float GetFloat(string id);
    string GetString(string id);
    bool GetBool(string id);

    /// <summary>
    /// Returns the names of hiring chances, such as HIGH. Each key is the smallest chance to which the name applies, from 0 to 1. The highest comes
    /// first.
    /// </summary>
    OrderedDictionary<float, string> GetHireProbabilityDictionary();
}

public sealed class GlobalsSystem(PaxGameStaticModel data, World world) : IGlobalsSystem
{
    private static readonly GlobalStaticModel s_missing = new();
    private static readonly string[] s_hireProbabilities =
    [
        HIRE_PROBABILITY_HIGHEST, HIRE_PROBABILITY_HIGH, HIRE_PROBABILITY_MEDIUM,
        HIRE_PROBABILITY_LOW, HIRE_PROBABILITY_LOWEST, HIRE_PROBABILITY_NONE,
    ];

    public int GetInt(string id) => Find(id).intValue;
    public float GetFloat(string id) => Find(id).floatValue;
    public string GetString(string id) => Find(id).stringValue;
    public bool GetBool(string id) => Find(id).boolValue;

    public OrderedDictionary<float, string> GetHireProbabilityDictionary()
    {
        var namesByThreshold = new OrderedDictionary<float, string>();
        foreach (var id in s_hireProbabilities)
        {
            var row = Find(id);
            if (row != s_missing) namesByThreshold.TryAdd(row.floatValue, row.stringValue);
        }
        return namesByThreshold;
    }

    private GlobalStaticModel Find(string id)
    {
        if (data.globals.TryGetValue(id, out var row)) return row;
        world.Log.Error($"Couldn't find static global with id \"{id}\"");
        return s_missing;
    }
}
