using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace torvane.json;

/// <summary>
/// JSON of the player's saves. An object held as its base class carries its class in "$type"; only the given records can be
/// named there, so a doctored or downloaded save creates nothing else.
/// </summary>
public sealed class SaveJsonSystem(IEnumerable<Type> savedRecords) : JsonSystem(null, new SavedRecords(savedRecords))
{
    private sealed class SavedRecords(IEnumerable<Type> types) : ISerializationBinder
    {
        private readonly Dictionary<string, Type> _byName = types.ToDictionary(type => type.FullName!);

        public Type BindToType(string? assemblyName, string typeName) =>
            _byName.TryGetValue(typeName, out var type) ? type
                : throw new JsonSerializationException($"A save can't hold a {typeName}");

        public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
        {
            typeName = BindToType(null, serializedType.FullName!).FullName;
            assemblyName = serializedType.Assembly.GetName().Name;
        }
    }
}
