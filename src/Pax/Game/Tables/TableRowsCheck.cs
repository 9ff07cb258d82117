using Newtonsoft.Json;
using Pax.Engine;
using torvane.json;
using Torvane.Online;

namespace Torvane.Pax.Game;

/// <summary>The tables fit the rows that the game reads: one wrong cell, and it doesn't begin.</summary>
internal sealed class TableRowsCheck : IReadingCheck
{
    public void Run(ContentReport report)
    {
        foreach (var file in report.Content.FilesIn("tables", "*.json")) Read(report, file);
    }

    /// <summary>A name that no row has is a slip: the game would go on with 0 or an empty text.</summary>
    private static void Read(ContentReport report, string file)
    {
        var settings = new JsonSerializerSettings
        {
            Converters = [new UnixDateTimeConverter(), new KnownWords()],
            MissingMemberHandling = MissingMemberHandling.Error,
            Error = (_, arguments) =>
            {
                arguments.ErrorContext.Handled = true;
                var error = arguments.ErrorContext.Error;
                if (arguments.ErrorContext.Member is "id") return;
                var line = error switch
                {
                    JsonSerializationException at => at.LineNumber,
                    JsonReaderException at => at.LineNumber,
                    _ => 0,
                };
                var column = arguments.ErrorContext.Path.Split('.')[^1];
                report.Fault(file, line, $"{column}: {error.Message.Split(" Path '")[0]}");
            },
        };
        var table = $"{{\"{Path.GetFileNameWithoutExtension(file)}\":{report.Content.ReadText(file)}}}";
        var tables = new PaxGameStaticModel(report.World, new JsonSystem(), new SilentAnalytics());
        JsonConvert.PopulateObject(table, tables, settings);
    }

    /// <summary>The game would take any number for one of its words.</summary>
    private sealed class KnownWords : JsonConverter
    {
        public override bool CanWrite => false;
        public override bool CanConvert(Type type) => type.IsEnum;

        public override object ReadJson(JsonReader reader, Type type, object? existing, JsonSerializer serializer)
        {
            if (Enum.TryParse(type, $"{reader.Value}", out var word) && Enum.IsDefined(type, word)) return word;
            var place = (IJsonLineInfo)reader;
            var words = Enum.GetValues(type).Cast<Enum>().Select(known => $"{known:D} {known}");
            throw new JsonSerializationException($"{reader.Value} is no {type.Name}, but {string.Join(", ", words)}",
                reader.Path, place.LineNumber, place.LinePosition, null);
        }

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotSupportedException();
    }
}
