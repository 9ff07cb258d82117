using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Torvane.Kit;

/// <summary>The designers' tables of the example, with what a new player begins with, and the other players that there are.</summary>
public static class KitTables
{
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
