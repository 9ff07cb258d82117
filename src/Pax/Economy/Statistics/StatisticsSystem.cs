namespace Torvane.Pax.Economy;

/// <summary>Named counters of what the player has done. A name can have three separate counters: an int, a float and a double.</summary>
public sealed class StatisticsSystem
{
    private StatisticsSaveModel _values = new();

    /// <summary>All counters of type double, by name. This isn't a copy: changing the dictionary changes the counters.</summary>
    internal Dictionary<string, double> Doubles => _values.doubleValues;

    public int GetInt(string id) => _values.intValues.GetValueOrDefault(id);
    public double GetDouble(string id) => _values.doubleValues.GetValueOrDefault(id);
    public float GetFloat(string id) => _values.floatValues.GetValueOrDefault(id);
    public void SetInt(string id, int value) => _values.intValues[id] = value;
    public void SetDouble(string id, double value) => _values.doubleValues[id] = value;
    public void AddInt(string id, int value) => SetInt(id, GetInt(id) + value);
    public void AddDouble(string id, double value) => SetDouble(id, GetDouble(id) + value);
    public void AddFloat(string id, float value) => _values.floatValues[id] = GetFloat(id) + value;

    public StatisticsSaveModel GeneratePersistentData() => Copy(_values);
    public void LoadPersistentData(StatisticsSaveModel record) => _values = Copy(record);

    private static StatisticsSaveModel Copy(StatisticsSaveModel from) => new()
    {
        intValues = new(from.intValues), doubleValues = new(from.doubleValues), floatValues = new(from.floatValues),
    };
}

public sealed class StatisticsSaveModel
{
    public Dictionary<string, int> intValues = [];
    public Dictionary<string, double> doubleValues = [];
    public Dictionary<string, float> floatValues = [];
}
