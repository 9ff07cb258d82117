namespace torvane.json;

/// <summary>Converts objects to JSON and back. Throws a <see cref="Newtonsoft.Json.JsonException"/> if a text or value is invalid.</summary>
public interface IJsonSystem
{
    T? DeserializeObject<T>(string rawData);
    object? DeserializeObject(Type type, string rawData);

    /// <summary>
    /// Reads JSON into an existing object. Its nested objects and reactive properties are changed, not replaced. A null in the text is ignored,
    /// unless the class asks for nulls with <see cref="Newtonsoft.Json.NullValueHandling.Include"/>.
    /// </summary>
    void PopulateObject(string rawData, object target);

    /// <summary>
    /// Merges the entries of `deserialized` into `data`. Existing values are changed in place, new ones are added, and none are removed.
    /// </summary>
    void PopulateDictionary<TKey, TValue>(IDictionary<TKey, TValue> data, IDictionary<TKey, TValue> deserialized)
        where TKey : notnull;

    string SerializeObject(object? data);
}
