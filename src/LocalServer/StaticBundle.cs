using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>All tables of the game, with the name and the MD5 checksum by which the client recognises them.</summary>
public sealed record StaticBundle(string Name, string Crc, JObject Tables)
{
    /// <summary>Reads the tables that the build has joined into one file of the folder "data_bundles".</summary>
    public static StaticBundle OfBuild(string contentFolder)
    {
        // Takes the newest file, since older builds may have left theirs.
        var file = new DirectoryInfo(Path.Combine(contentFolder, "data_bundles")).GetFiles().MaxBy(file => file.LastWriteTimeUtc)
            ?? throw new FileNotFoundException($"No file with the game's tables in {contentFolder}/data_bundles. Build the game again.");
        var text = File.ReadAllBytes(file.FullName);
        return new(file.Name[..file.Name.LastIndexOf('-')], ChecksumOf(text), (JObject)Json.Parse(Encoding.UTF8.GetString(text))["gameData"]!);
    }

    /// <summary>Returns a copy in which these rows are added to the tables, or replace members of existing rows. Its checksum is new.</summary>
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
