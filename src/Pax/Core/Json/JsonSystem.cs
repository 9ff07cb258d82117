using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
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

    public T? DeserializeObject<T>(string rawData) => JsonConvert.DeserializeObject<T>(Read(rawData), _settings);
    public object? DeserializeObject(Type type, string rawData) => JsonConvert.DeserializeObject(Read(rawData), type, _settings);
    public void PopulateObject(string rawData, object target) => JsonConvert.PopulateObject(Read(rawData, target), target, _settings);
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

    /// <summary>
    /// A member that is null counts as missing. The settings see to that in classes, but not in maps and live values.
    /// </summary>
    private string Read(string rawData, object? target = null)
    {
        var text = Prepare(rawData);
        if (!text.Contains("null")) return text;
        using var reader = new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None };
        if (JToken.ReadFrom(reader) is not JContainer whole) return text;
        DropNulls(whole, target);
        return whole.ToString(Formatting.None);
    }

    /// <summary>Texts and objects of a live model whose class asks for nulls keep theirs, and are cleared by it.</summary>
    private static void DropNulls(JToken read, object? live)
    {
        var model = live is null ? null : Contracts.Shared.ResolveContract(live.GetType()) as JsonObjectContract;
        foreach (var part in read.Children().ToList())
        {
            if (part is not JProperty member)
            {
                DropNulls(part, null);
                continue;
            }
            var known = model?.Properties.GetClosestMatchProperty(member.Name);
            if (member.Value.Type != JTokenType.Null)
                DropNulls(member.Value, member.Value is JObject && known is { Readable: true } ? known.ValueProvider!.GetValue(live!) : null);
            else if (!IsCleared(model, known)) member.Remove();
        }
    }

    private static bool IsCleared(JsonObjectContract? model, JsonProperty? known) =>
        known is { PropertyType: { IsValueType: false } type }
        && (known.NullValueHandling ?? model?.ItemNullValueHandling) == NullValueHandling.Include
        && Contracts.Shared.ResolveContract(type).Converter is null;
}
