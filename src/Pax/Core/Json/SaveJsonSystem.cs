using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace torvane.json;

/// <summary>A class that may stand in a save where its base class is declared, under a name that outlives the class's own.</summary>
public sealed record SavedRecord(Type Type, string Name);

/// <summary>
/// JSON of the player's saves. An object held as its base class says in "$type" which record it is. A name that nobody knows
/// reads as the declared class, so no save creates anything else, and one odd record doesn't spoil the others.
/// </summary>
public sealed class SaveJsonSystem(IEnumerable<SavedRecord> records) : JsonSystem([new RecordsConverter([.. records])])
{
    private const string Tag = "$type";

    private sealed class RecordsConverter(SavedRecord[] records) : JsonConverter
    {
        private JsonSerializer? _plain;

        public override bool CanConvert(Type objectType) =>
            objectType != typeof(object) && Array.Exists(records, record => objectType.IsAssignableFrom(record.Type));

        public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
        {
            if (JToken.ReadFrom(reader) is not JObject content) return null;
            var name = (string?)content[Tag];
            var known = Array.Find(records, record => record.Name == name && objectType.IsAssignableFrom(record.Type));
            var value = Activator.CreateInstance(known?.Type ?? objectType)!;
            using var fields = content.CreateReader();
            serializer.Populate(fields, value);
            return value;
        }

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
        {
            if (value is null) return;
            var content = JObject.FromObject(value, WithoutMe(serializer));
            if (Array.Find(records, record => record.Type == value.GetType()) is { } known) content.AddFirst(new JProperty(Tag, known.Name));
            content.WriteTo(writer);
        }

        /// <summary>The fields of a record are written as usual.</summary>
        private JsonSerializer WithoutMe(JsonSerializer serializer)
        {
            if (_plain is not null) return _plain;
            _plain = new JsonSerializer { DateParseHandling = serializer.DateParseHandling };
            foreach (var converter in serializer.Converters)
                if (converter != this) _plain.Converters.Add(converter);
            return _plain;
        }
    }
}
