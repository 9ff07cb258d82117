namespace torvane.json;

/// <summary>The one way between models and JSON. Errors of the text or of a value reach the caller.</summary>
public interface IJsonSystem
{
    T? DeserializeObject<T>(string rawData);
    object? DeserializeObject(Type type, string rawData);

    /// <summary>
    /// Fills what the target holds: objects stay, live values are set in place, a null changes nothing unless the model says otherwise.
    /// </summary>
    void PopulateObject(string rawData, object target);

    /// <summary>Merges the read entries into the live ones. Nothing is removed.</summary>
    void PopulateDictionary<TKey, TValue>(IDictionary<TKey, TValue> data, IDictionary<TKey, TValue> deserialized)
        where TKey : notnull;

    string SerializeObject(object? data);
}
