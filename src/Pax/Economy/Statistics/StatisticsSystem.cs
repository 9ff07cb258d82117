namespace Torvane.Pax.Economy;

/// <summary>What the player has done, counted by name. Whole numbers, doubles and floats of one name are apart.</summary>
public sealed class StatisticsSystem
{
    private StatisticsSaveModel _values = new();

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

    /// <summary>Whatever was counted before is forgotten.</summary>
    public void LoadPersistentData(StatisticsSaveModel record) => _values = Copy(record);

    private static StatisticsSaveModel Copy(StatisticsSaveModel from) => new()
    {
        intValues = new(from.intValues), doubleValues = new(from.doubleValues), floatValues = new(from.floatValues),
    };
}

/// <summary>The counters, as they are saved.</summary>
public sealed class StatisticsSaveModel
{
    public Dictionary<string, int> intValues = [];
    public Dictionary<string, double> doubleValues = [];
    public Dictionary<string, float> floatValues = [];
}
