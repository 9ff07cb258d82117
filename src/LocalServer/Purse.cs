using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Gems and whatever else only the server may count.</summary>
internal static class Purse
{
    /// <summary>A client looks for each of them once, at its start, so none may be missing.</summary>
    public static void Fill(Request request)
    {
        foreach (var (id, resource) in request.Table("resources"))
            request.Account.Resources.TryAdd(id, (int?)resource!["initial"] ?? 0);
    }

    /// <summary>What gems were spent on is known to the game alone. It is told to bring that, also if it ends before the answer.</summary>
    public static JObject Spend(Request request)
    {
        var currency = request.Text("currency");
        var amount = request.Number("amount");
        if ((bool?)request.Table("resources")[currency]?["premium"] != true) throw new Refusal(Refusal.NotHeldByServer);
        if (amount <= 0) throw new Refusal(Refusal.BadParameters);
        var left = (int)request.Account.Resources[currency]! - amount;
        if (left < 0) throw new Refusal(Refusal.TooExpensive);
        request.Account.Resources[currency] = left;
        var reply = new JObject { ["player"] = new JObject { ["resources"] = new JObject { [currency] = left } } };
        if (request.Optional("goods") is not { } goods) return reply;
        Purchases.Add(request, "goods", goods);
        reply["dynamicData"] = Purchases.Of(request.Account);
        return reply;
    }
}
