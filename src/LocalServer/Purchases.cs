using System.Security.Cryptography;
using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>
/// What was paid or drawn here, and the game has to bring. It is written together with what was taken for it, and stays open until
/// the game says that the player has got it.
/// </summary>
internal static class Purchases
{
    private const string Kind = "purchases", IsOpen = "is_open";
    private const int MostClosed = 100;

    /// <param name="table">Which of the tables the row is from, "spin" or "in_game"; or "goods", which the game has a name for.</param>
    public static string Add(Request request, string table, string row)
    {
        var id = RandomNumberGenerator.GetHexString(16, lowercase: true);
        request.Account.RecordsOf(Kind)[id] = new JObject
        {
            ["id"] = id, [table] = row, ["wait"] = request.Optional("wait") ?? "", ["time"] = request.Now, [IsOpen] = true,
        };
        return id;
    }

    /// <summary>All of them, as a reply carries them.</summary>
    public static JObject Of(Account account) => new() { [Kind] = account.RecordsOf(Kind) };

    public static JObject Close(Request request)
    {
        var purchases = request.Account.RecordsOf(Kind);
        var purchase = purchases[request.Text("id")] ?? throw new Refusal(Refusal.InvalidReceipt);
        purchase[IsOpen] = false;
        foreach (var old in purchases.Properties().Where(one => (bool?)one.Value[IsOpen] == false).SkipLast(MostClosed).ToList())
            old.Remove();
        return new JObject { ["dynamicData"] = Of(request.Account) };
    }
}
