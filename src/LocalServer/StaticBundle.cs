using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>The designers' tables as one document. The client knows it by its name and its checksum.</summary>
public sealed record StaticBundle(string Name, string Crc, JObject Tables)
{
    /// <summary>The one that the build makes for the client.</summary>
    public static StaticBundle OfBuild(string contentFolder)
    {
        // An older build may have left its own beside it.
        var file = new DirectoryInfo(Path.Combine(contentFolder, "data_bundles")).GetFiles().MaxBy(file => file.LastWriteTimeUtc)
            ?? throw new FileNotFoundException("The build has made no static document");
        var text = File.ReadAllBytes(file.FullName);
        return new(file.Name[..file.Name.LastIndexOf('-')], ChecksumOf(text), (JObject)Json.Parse(Encoding.UTF8.GetString(text))["gameData"]!);
    }

    /// <summary>These rows lie over those of the same table; the client doesn't know the result yet, and fetches it.</summary>
    public StaticBundle With(JObject tables)
    {
        var all = (JObject)Tables.DeepClone();
        all.Merge(tables, new JsonMergeSettings { MergeArrayHandling = MergeArrayHandling.Replace });
        return Of(Name, all);
    }

    public static StaticBundle Of(string name, JObject tables) =>
        new(name, ChecksumOf(Encoding.UTF8.GetBytes(tables.ToString(Formatting.None))), tables);

    private static string ChecksumOf(byte[] text) => Convert.ToHexStringLower(MD5.HashData(text));
}
