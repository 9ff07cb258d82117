using System.Text.RegularExpressions;
using Autofac;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace torvane.json;

/// <summary>A class that a save may hold where its base class is declared, under a name that outlives the class's own.</summary>
public sealed record SavedRecord(Type Type, string Name);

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
public sealed partial class SaveJsonSystem(IEnumerable<SavedRecord> records) : JsonSystem(null, new RecordNames([.. records]))
{
    private readonly HashSet<string> _names = [.. records.Select(record => record.Name)];

    protected override string Prepare(string rawData) =>
        ClassName().Replace(rawData, found => _names.Contains(found.Groups[1].Value) ? found.Value : "");

    [GeneratedRegex("""
        "\$type"\s*:\s*"([^"]*)"\s*,?
        """)]
    private static partial Regex ClassName();

    private sealed class RecordNames(SavedRecord[] records) : ISerializationBinder
    {
        private readonly Dictionary<string, Type> _types = records.ToDictionary(record => record.Name, record => record.Type);
        private readonly Dictionary<Type, string> _names = records.ToDictionary(record => record.Type, record => record.Name);

        public Type BindToType(string? assemblyName, string typeName) => _types[typeName];

        public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
        {
            assemblyName = null;
            typeName = _names.TryGetValue(serializedType, out var name) ? name
                : throw new JsonSerializationException($"{serializedType} needs a name to be saved");
        }
    }
}
