using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>
/// Sells offers for gems. The server takes the price, and adds the goods if they are a currency that it keeps. The game adds all other goods,
/// from the record of the purchase.
/// </summary>
internal static class InGames
{
    public static JObject Buy(Request request)
    {
        var row = request.Table("inGames")[request.Text("inGame")] ?? throw new Refusal(Refusal.InGameNotFound);
        var balances = request.Account.Resources;
        var changed = new JObject();
        if (!TryChangeBalance("resource", "amount", sign: -1)) throw new Refusal(Refusal.NotHeldByServer);
        TryChangeBalance("result_resource", "amount_result", sign: 1);
        Purchases.RecordUndelivered(request, "in_game", request.Text("inGame"));
        return new JObject
        {
            ["player"] = new JObject { ["resources"] = changed }, ["dynamicData"] = Purchases.Of(request.Account),
        };

        // Adds or takes the resource and the amount in these columns. Returns false if the server doesn't keep that resource.
        bool TryChangeBalance(string resourceColumn, string amountColumn, int sign)
        {
            var id = (string?)row[resourceColumn] ?? "";
            if (!request.IsPremium(id)) return false;
            var balance = ((int?)balances[id] ?? 0) + sign * ((int?)row[amountColumn] ?? 0);
            if (balance < 0) throw new Refusal(Refusal.InsufficientResources);
            balances[id] = balance;
            changed[id] = balance;
            return true;
        }
    }
}
