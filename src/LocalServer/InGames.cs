using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Offers that are paid with gems. Of price and result it changes what the account holds; the rest is the game's.</summary>
internal static class InGames
{
    public static JObject Buy(Request request)
    {
        var row = request.Table("inGames")[request.Text("inGame")] ?? throw new Refusal(Refusal.InGameNotFound);
        var (held, changed) = (request.Account.Resources, new JObject());
        Change("resource", "amount", -1);
        Change("result_resource", "amount_result", 1);
        return new JObject { ["player"] = new JObject { ["resources"] = changed } };

        void Change(string resource, string amount, int sign)
        {
            var id = (string?)row[resource] ?? "";
            if ((bool?)request.Table("resources")[id]?["premium"] != true) return;
            var balance = ((int?)held[id] ?? 0) + sign * ((int?)row[amount] ?? 0);
            if (balance < 0) throw new Refusal(Refusal.InsufficientResources);
            held[id] = changed[id] = balance;
        }
    }
}
