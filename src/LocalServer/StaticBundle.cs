using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>The designers' tables as the one document that the build makes for the client.</summary>
internal sealed class StaticBundle
{
    public StaticBundle(string contentFolder)
    {
        // An older build may have left its own beside it.
        var file = new DirectoryInfo(Path.Combine(contentFolder, "data_bundles")).GetFiles().MaxBy(file => file.LastWriteTimeUtc)
            ?? throw new FileNotFoundException("The build has made no static document");
        Name = file.Name[..file.Name.LastIndexOf('-')];
        var text = File.ReadAllBytes(file.FullName);
        Crc = Convert.ToHexStringLower(MD5.HashData(text));
        Tables = (JObject)Json.Parse(Encoding.UTF8.GetString(text))["gameData"]!;
    }

    public string Name { get; }
    public string Crc { get; }
    public JObject Tables { get; }
}
