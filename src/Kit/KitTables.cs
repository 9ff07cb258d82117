using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Torvane.Kit;

/// <summary>The data of the example game: the designers' tables, the records of a new player, and the other players.</summary>
public static class KitTables
{
    /// <summary>Reads all JSON files that are embedded in this assembly. The result contains each file under its name.</summary>
    public static JObject Read()
    {
        var assembly = typeof(KitTables).Assembly;
        return new JObject(assembly.GetManifestResourceNames().Order(StringComparer.Ordinal).Select(name =>
        {
            using var reader = new JsonTextReader(new StreamReader(assembly.GetManifestResourceStream(name)!));
            return new JProperty(name, JObject.Load(reader));
        }));
    }
}
