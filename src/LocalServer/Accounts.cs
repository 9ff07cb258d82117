using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Pax.LocalServer;

/// <summary>All players of this machine, a file each beside the game's save.</summary>
internal sealed class Accounts(World world)
{
    private readonly Dictionary<string, JObject> _known = [];

    /// <summary>Clients cut off "index" to find the player's copy of a save, and need four or more letters after it.</summary>
    public Account New(int now)
    {
        string id;
        do id = $"index{world.Random.Int(0, int.MaxValue):x8}";
        while (Find(id) is not null);
        return new Account(new JObject { ["player"] = new JObject { ["id_user"] = id, ["first_session"] = now } });
    }

    /// <summary>To be read and changed; nothing of it stays before <see cref="Keep"/>.</summary>
    public Account? Find(string id)
    {
        if (!id.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is '_' or '-')) return null;
        if (!_known.TryGetValue(id, out var document))
        {
            document = world.Files.ReadJson(FileOf(id), Json.Parse);
            if (document is null) return null;
            _known[id] = document;
        }
        return new Account((JObject)document.DeepClone());
    }

    public void Keep(Account account)
    {
        // Nobody changes the document from here on, so another thread may write it.
        var document = _known[account.Id] = account.Document;
        world.Files.Write(FileOf(account.Id), () => Encoding.UTF8.GetBytes(document.ToString(Formatting.None)));
    }

    private static string FileOf(string id) => $"server/{id}.json";
}
