using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>The player's balances of gems and other resources that the server keeps.</summary>
internal static class Purse
{
    /// <summary>Gives the account a balance for each resource that it lacks, since clients need all of them at login.</summary>
    public static void AddMissingBalances(Request request)
    {
        foreach (var (id, resource) in request.Table("resources"))
            request.Account.Resources.TryAdd(id, (int?)resource!["initial"] ?? 0);
    }

    /// <summary>
    /// Takes gems for something that only the game knows. If the request names the goods, they are recorded as a purchase, so that the game delivers
    /// them even if the player closes it before the answer arrives.
    /// </summary>
    public static JObject Spend(Request request)
    {
        var currency = request.Text("currency");
        var amount = request.Number("amount");
        if (!request.IsPremium(currency)) throw new Refusal(Refusal.NotHeldByServer);
        if (amount <= 0) throw new Refusal(Refusal.BadParameters);
        var left = (int)request.Account.Resources[currency]! - amount;
        if (left < 0) throw new Refusal(Refusal.TooExpensive);
        request.Account.Resources[currency] = left;
        var reply = new JObject { ["player"] = new JObject { ["resources"] = new JObject { [currency] = left } } };
        if (request.Optional("goods") is not { } goods) return reply;
        Purchases.RecordUndelivered(request, "goods", goods);
        reply["dynamicData"] = Purchases.Of(request.Account);
        return reply;
    }
}
