using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pax.Engine;

namespace Pax.LocalServer;

/// <summary>
/// All players of this machine, a file each beside the game's save. Their copies of that save are long, and have their own.
/// </summary>
internal sealed class Accounts(World world)
{
    private const string Folder = "server";

    private readonly Dictionary<string, JObject> _known = [];

    /// <summary>Clients cut off "index" to find the player's copy of a save, and need four or more letters after it.</summary>
    public Account New(int now)
    {
        string id;
        do id = $"index{world.Random.Int(0, int.MaxValue):x8}";
        while (Find(id) is not null);
        return New(id, now);
    }

    /// <summary>A player whose account was lost keeps his id, and so his save.</summary>
    public Account FindOrRenew(string id, int now)
    {
        if (Find(id) is { } known) return known;
        if (!IsSafe(id)) throw new Refusal(Refusal.UnknownPlayer);
        var account = New(id, now);
        Saves.FindAgain(this, account);
        return account;
    }

    /// <summary>Whoever is tied to that account of the platform; of several, who played last.</summary>
    public Account? FindLinked(string platformId) => platformId == "" ? null
        : world.Files.NamesIn(Folder).Select(name => name.Split('.')[0]).Distinct().Select(Find).OfType<Account>()
            .Where(account => account.IsLinkedTo(platformId)).MaxBy(Saves.TimeOf);

    private static Account New(string id, int now) =>
        new(new JObject { ["player"] = new JObject { ["id_user"] = id, ["first_session"] = now } });

    /// <summary>To be read and changed; nothing of it stays before <see cref="Keep"/>.</summary>
    public Account? Find(string id)
    {
        if (!IsSafe(id)) return null;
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
        if (JToken.DeepEquals(account.Document, _known.GetValueOrDefault(account.Id))) return;

        // Nobody changes the document from here on, so another thread may write it.
        var document = _known[account.Id] = account.Document;
        world.Files.WriteBeforeSaves(FileOf(account.Id), () => Encoding.UTF8.GetBytes(document.ToString(Formatting.None)));
    }

    public void KeepSave(string id, string name, string text)
    {
        if (!IsSafe(name)) throw new Refusal(Refusal.BadParameters);
        world.Files.WriteSave(FileOf(id, name), () => Encoding.UTF8.GetBytes(text));
    }

    public string? FindSave(string id, string name) => IsSafe(id) && IsSafe(name)
        ? world.Files.ReadWhole(FileOf(id, name), bytes => bytes is [] ? null : Encoding.UTF8.GetString(bytes), out _) : null;

    private static string FileOf(string id) => $"{Folder}/{id}.json";
    private static string FileOf(string id, string saveName) => $"{Folder}/{id}/{saveName}";

    /// <summary>It becomes part of a file's name.</summary>
    private static bool IsSafe(string name) =>
        name != "" && name.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is '_' or '-');
}
