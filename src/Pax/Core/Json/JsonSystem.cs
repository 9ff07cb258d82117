using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace torvane.json;

/// <summary>
/// JSON for everything that comes from outside or goes there. No text can choose the class of an object; only
/// <see cref="SaveJsonSystem"/> knows names for some.
/// </summary>
public class JsonSystem : IJsonSystem
{
    private readonly JsonSerializerSettings _settings;

    public JsonSystem(IEnumerable<JsonConverter>? featureConverters = null) : this(featureConverters, null) { }

    protected JsonSystem(IEnumerable<JsonConverter>? featureConverters, ISerializationBinder? classNames) =>
        _settings = new JsonSerializerSettings
        {
            ContractResolver = Contracts.Shared,
            Converters =
                [new UnixDateTimeConverter(), new Vector2Converter(), new Vector3Converter(), .. featureConverters ?? []],
            DateParseHandling = DateParseHandling.None,
            NullValueHandling = NullValueHandling.Ignore,
            TypeNameHandling = classNames is null ? TypeNameHandling.None : TypeNameHandling.Auto,
            SerializationBinder = classNames,
        };

    public T? DeserializeObject<T>(string rawData) => JsonConvert.DeserializeObject<T>(Prepare(rawData), _settings);
    public object? DeserializeObject(Type type, string rawData) => JsonConvert.DeserializeObject(Prepare(rawData), type, _settings);
    public void PopulateObject(string rawData, object target) => JsonConvert.PopulateObject(Prepare(rawData), target, _settings);
    public string SerializeObject(object? data) => JsonConvert.SerializeObject(data, _settings);

    public void PopulateDictionary<TKey, TValue>(IDictionary<TKey, TValue> data, IDictionary<TKey, TValue> deserialized)
        where TKey : notnull
    {
        foreach (var (key, value) in deserialized)
        {
            if (data.TryGetValue(key, out var live) && live is not null)
                PopulateObject(SerializeObject(value), live);
            else data[key] = value;
        }
    }

    protected virtual string Prepare(string rawData) => rawData;
}
