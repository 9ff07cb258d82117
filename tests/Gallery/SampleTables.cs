using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pax.Engine;
using Pax.LocalServer;

namespace Pax.Gallery;

/// <summary>Two seasons and what a busload in trouble needs: rows that no player ever gets, for whoever wants to see them played.</summary>
internal static class SampleTables
{
    /// <summary>The game's own tables, with these rows laid over them.</summary>
    public static StaticBundle Serve(World world) => StaticBundle.OfBuild(world.Options.ContentFolder).With(Read());

    public static JObject Read()
    {
        var assembly = typeof(SampleTables).Assembly;
        return new JObject(assembly.GetManifestResourceNames().Where(name => name.StartsWith("sample/")).Select(name =>
        {
            using var reader = new JsonTextReader(new StreamReader(assembly.GetManifestResourceStream(name)!));
            return new JProperty(name["sample/".Length..], JObject.Load(reader));
        }));
    }
}
