using Newtonsoft.Json.Linq;

namespace Pax.LocalServer.Kit;

/// <summary>Offers whose price rises with each purchase. Each ends at a certain time, or after a number of purchases.</summary>
internal static class IncrementalSales
{
    private const string Kind = "incrementalSales";

    public static JObject Refresh(Request request)
    {
        var sales = request.Account.RecordsOf(Kind);
        foreach (var over in sales.Properties().Where(sale => (int?)sale.Value["end_time"] <= request.Now).ToList()) over.Remove();
        var reply = request.Reply([Kind, .. Chests.Prizes]); // With prizes, since Purchase sends this reply after it has given one.
        reply["noIncrementalSales"] = sales.Count == 0;
        return reply;
    }

    public static JObject Purchase(Request request)
    {
        var sales = request.Account.RecordsOf(Kind);
        var id = request.Text("incrementalSaleId");
        if (sales[id] is not { } sale || (int?)sale["end_time"] <= request.Now) throw new Refusal(Codes.IncrementalSaleNotFound);
        var times = Number("times_purchased");
        if (times >= Number("limit")) throw new Refusal(Codes.IncrementalSaleLimitReached);
        var price = Number("base_price") * Math.Pow(Number("by_purchase_multiplier"), times);
        if (price > int.MaxValue || !request.Account.TrySpend((string?)sale["resource"] ?? "", (int)price))
            throw new Refusal(Codes.IncrementalSaleTooExpensive);
        sale["times_purchased"] = times + 1;

        var template = (string)sale["prize"]!;
        var prize = new JObject { ["type"] = sale["type"], ["json"] = template, ["value"] = sale["amount"] };
        Chests.Give(request, prize);
        var reply = Refresh(request);
        // Give has written the ids of what it has created into the prize. The client expects the first of them.
        foreach (var kind in new[] { "items_created", "characters_created" })
        {
            var firstId = prize[kind]?.First;
            if (firstId is not null) reply[kind] = new JObject { [template] = firstId };
        }
        return reply;

        int Number(string name) => (int?)sale[name] ?? 0;
    }
}
