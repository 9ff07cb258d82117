using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Autofac;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace torvane.json;

/// <summary>A class that a save may hold where its base class is declared, under a name that outlives the class's own.</summary>
public sealed record SavedRecord(Type Type, string Name)
{
    /// <summary>Some saves name the class itself, with a namespace and a module that it may have left since.</summary>
    public bool IsNamed(string name) => name == Name || name.Split(',', '[')[0].Split('.', '+')[^1] == Type.Name;
}

public static class SavedRecordRegistration
{
    public static void RegisterSaveRecord<T>(this ContainerBuilder builder, string name) =>
        builder.RegisterInstance(new SavedRecord(typeof(T), name));
}

/// <summary>
/// JSON of the player's saves. An object held as its base class says in "$type" which record it is. No other class can be
/// named there, so a doctored or downloaded save creates nothing else: under a name that is unknown here it is what its place
/// says.
/// </summary>
public sealed partial class SaveJsonSystem(IEnumerable<SavedRecord> records)
    : JsonSystem([new FiniteNumbers()], new RecordNames([.. records]))
{
    private readonly SavedRecord[] _records = [.. records];

    protected override string Prepare(string rawData) =>
        ClassName().Replace(rawData, found => Array.Exists(_records, record => record.IsNamed(found.Groups[1].Value)) ? found.Value : "");

    [GeneratedRegex("""
        "\$type"\s*:\s*"([^"]*)"\s*,?
        """)]
    private static partial Regex ClassName();

    /// <summary>What is no number, or endless, counts as missing: it would spread to whatever is counted with it.</summary>
    private sealed class FiniteNumbers : JsonConverter
    {
        public override bool CanWrite => false;
        public override bool CanConvert(Type type) => type == typeof(double) || type == typeof(float);

        public override object ReadJson(JsonReader reader, Type type, object? existing, JsonSerializer serializer)
        {
            var number = reader.Value is BigInteger whole ? (double)whole : Convert.ToDouble(reader.Value, CultureInfo.InvariantCulture);
            if (type == typeof(double)) return double.IsFinite(number) ? number : existing ?? 0d;
            return float.IsFinite((float)number) ? (float)number : existing ?? 0f;
        }

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotSupportedException();
    }

    private sealed class RecordNames(SavedRecord[] records) : ISerializationBinder
    {
        private readonly Dictionary<Type, string> _names = records.ToDictionary(record => record.Type, record => record.Name);

        public Type BindToType(string? assemblyName, string typeName) => records.First(record => record.IsNamed(typeName)).Type;

        public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
        {
            assemblyName = null;
            typeName = _names.TryGetValue(serializedType, out var name) ? name
                : throw new JsonSerializationException($"{serializedType} needs a name to be saved");
        }
    }
}
