using System.Text;
using Newtonsoft.Json;
using Torvane.Online;

namespace Torvane.Core;

// The document comes with the game, from the copy kept of an earlier download, or from the server. A checksum tells which
// copy is the one that the server wants.
public partial class GameStaticModel
{
    private const string NameKey = "gdbn";
    private const string CrcKey = "gdc";
    private const string CacheFile = "game_data.json";

    public bool UseBundleInCache(object target, string bundleName, string crc)
    {
        if (world.Content.ReadText($"data_bundles/{bundleName}-{crc}") is { } shipped && CallSecuritySigner.Md5(shipped) == crc)
        {
            world.Log.Info($"Using GameData from file cache! {bundleName}");
            return Set(target, shipped);
        }
        if (world.Preferences.GetText(NameKey) != bundleName || world.Preferences.GetText(CrcKey) != crc) return false;

        var cached = Encoding.UTF8.GetString(world.Files.Read(CacheFile) ?? []);
        var cachedCrc = CallSecuritySigner.Md5(cached);
        if (cachedCrc == crc)
        {
            world.Log.Info($"Using GameData from cache! {bundleName}");
            return Set(target, cached);
        }
        world.Log.Warning($"GameData cache file wrong CRC. Local={cachedCrc} Remote={crc} Requesting a new file.");
        return false;
    }

    /// <summary>Keeps the document for the next start once it proved readable.</summary>
    public bool SetAndSave(object target, string bundleName, string crc, string content)
    {
        if (!Set(target, content)) return false;
        world.Files.Write(CacheFile, Encoding.UTF8.GetBytes(content));
        world.Preferences.Set(NameKey, bundleName);
        world.Preferences.Set(CrcKey, CallSecuritySigner.Md5(content));
        world.Log.Info($"New game data used and saved for next boot ups {bundleName}");
        return true;
    }

    /// <summary>Fills whatever names this model as its member "gameData".</summary>
    protected bool Set(object target, string content)
    {
        try
        {
            if (!HasTables(content)) throw new JsonSerializationException("There are no tables in it.");
            json.PopulateObject(content, target);
            return true;
        }
        catch (Exception exception)
        {
            world.Log.Error($"UNABLE TO DESERIALIZE GAME STATIC DATA CONTENT. FORCING RELOAD. {exception.Message}");
            return false;
        }
    }

    /// <summary>Whether there are tables in it at all: a server's page for an error may be JSON too.</summary>
    private static bool HasTables(string content)
    {
        using var reader = new JsonTextReader(new StringReader(content));
        while (reader.Read())
            if (reader is { Depth: 1, TokenType: JsonToken.PropertyName, Value: "gameData" })
                return reader.Read() && reader.Read() && reader.TokenType == JsonToken.PropertyName;
        return false;
    }
}
