using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Offers that are paid with gems. What the account doesn't hold, the game brings.</summary>
internal static class InGames
{
    public static JObject Buy(Request request)
    {
        var row = request.Table("inGames")[request.Text("inGame")] ?? throw new Refusal(Refusal.InGameNotFound);
        var (held, changed) = (request.Account.Resources, new JObject());
        if (!Change("resource", "amount", -1)) throw new Refusal(Refusal.NotHeldByServer);
        var isDone = Change("result_resource", "amount_result", 1);
        var reply = new JObject { ["player"] = new JObject { ["resources"] = changed } };
        if (isDone) return reply;
        Purchases.Add(request, "in_game", request.Text("inGame"));
        reply["dynamicData"] = Purchases.Of(request.Account);
        return reply;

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
