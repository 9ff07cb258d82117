using System.Globalization;
using Newtonsoft.Json;

namespace Torvane.Core;

/// <summary>A row of the table of bundles: where a bundle of pictures and texts is downloaded from, and how to verify it.</summary>
public class BundleModel
{
    public string name = "";
    public string hash = "";
    public string gameVersion = "";
    public int size;
    public int priority;

    [JsonProperty] private string url = "";
    [JsonProperty] private string crc = "";

    public BundleModel() { }

    public BundleModel(string name, string url, string hash, string crc)
    {
        this.name = name;
        this.url = url;
        this.hash = hash;
        this.crc = crc;
    }

    [JsonIgnore] public string URL => url + "/" + name;
    [JsonIgnore] public UInt128 HASH => UInt128.Parse(hash, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture);
    [JsonIgnore] public uint CRC => uint.Parse(crc, NumberStyles.None, CultureInfo.InvariantCulture);
}
