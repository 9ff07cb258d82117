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
        var held = request.Account.Resources;
        var changed = new JObject();
        if (!Change("resource", "amount", -1)) throw new Refusal(Refusal.NotHeldByServer);
        Change("result_resource", "amount_result", 1);
        Purchases.Add(request, "in_game", request.Text("inGame"));
        return new JObject
        {
            ["player"] = new JObject { ["resources"] = changed }, ["dynamicData"] = Purchases.Of(request.Account),
        };

        bool Change(string resource, string amount, int sign)
        {
            var id = (string?)row[resource] ?? "";
            if ((bool?)request.Table("resources")[id]?["premium"] != true) return false;
            var balance = ((int?)held[id] ?? 0) + sign * ((int?)row[amount] ?? 0);
            if (balance < 0) throw new Refusal(Refusal.InsufficientResources);
            held[id] = changed[id] = balance;
            return true;
        }
    }
}
