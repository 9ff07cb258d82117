using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>
/// Sells products for marbles, which stand for real money: the player gets some for free, and can't buy any. Each payment is kept as an order,
/// which is granted once and stays open until the game reports that the player has received the goods.
/// </summary>
internal static class Store
{
    private const int FirstMarbles = 3, MostClosedOrders = 100;

    // States of an order.
    private const string Paid = "paid", Granted = "granted", Closed = "closed";

    /// <summary>Gives a new player 3 marbles, and any other player 1 if it is his first login of the day.</summary>
    public static void GiveFreeMarbles(Account account, bool isNewDay)
    {
        var marbles = (int?)account.Document["marbles"];
        account.Document["marbles"] = marbles is null ? FirstMarbles : marbles + (isNewDay ? 1 : 0);
    }

    public static JObject Open(Request request) => Reply(request.Account);

    /// <summary>Takes the price and creates an order. The client chooses the order's id, so a repeated request isn't paid again.</summary>
    public static JObject Pay(Request request)
    {
        var sku = request.Text("product");
        var id = request.Text("order");
        var account = request.Account;
        var row = request.Table("inApps").PropertyValues().FirstOrDefault(row => (string?)row["sku"] == sku)
            ?? throw new Refusal(Refusal.InAppNotFound);
        var orders = account.Orders;
        if (orders[id] is { } paidBefore)
        {
            if ((string?)paidBefore["product"] != sku) throw new Refusal(Refusal.InvalidReceipt);
            return Reply(account);
        }
        var isSoldOnce = (bool?)row["consumable"] != true;
        if (isSoldOnce && orders.PropertyValues().Any(order => (string?)order["product"] == sku)) throw new Refusal(Refusal.AlreadyOwned);
        var marblesLeft = (int?)account.Document["marbles"] - (int?)row["pseudoprice"];
        if (marblesLeft is null or < 0) throw new Refusal(Refusal.TooExpensive);
        account.Document["marbles"] = marblesLeft;
        orders[id] = new JObject { ["product"] = sku, ["state"] = Paid, ["time"] = request.Now };
        return Reply(account);
    }

    /// <summary>Adds the gems of a paid order, and returns the skills of a sale. A repeated request adds nothing, and gets the same answer.</summary>
    public static JObject Grant(Request request)
    {
        var id = request.Text("inApp");
        var account = request.Account;
        var row = request.Table("inApps")[id] ?? throw new Refusal(Refusal.InAppNotFound);
        var order = account.Orders[ReadOrderId(request.Text("receipt"))];
        if (order is null || (string?)order["product"] != (string?)row["sku"]) throw new Refusal(Refusal.InvalidReceipt);
        var isNew = (string?)order["state"] == Paid;
        if (isNew) order["state"] = Granted;
        var balances = new JObject();
        for (var slot = 1; slot <= 3; slot++)
        {
            if ((string?)row[$"resource{slot}"] is not { } resource || account.Resources[resource] is not { } balance) continue;
            if (isNew) account.Resources[resource] = (int)balance + ((int?)row[$"amount{slot}"] ?? 0);
            balances[resource] = account.Resources[resource];
        }
        return new JObject
        {
            ["player"] = new JObject { ["resources"] = balances },
            ["prizes"] = new JArray(SkillsOf(request.Table("salesInfo")[id])),
        };
    }

    public static JObject Close(Request request)
    {
        var id = request.Text("order");
        var orders = request.Account.Orders;
        if ((string?)orders[id]?["state"] is not (Granted or Closed)) throw new Refusal(Refusal.InvalidReceipt);
        orders[id]!["state"] = Closed;
        DeleteOldOrders(request.Table("inApps"), orders);
        return Reply(request.Account);
    }

    /// <summary>
    /// Deletes old closed orders, except the last 100. Orders of products that can be bought only once stay, since they show what the player owns.
    /// </summary>
    private static void DeleteOldOrders(JObject rows, JObject orders)
    {
        var consumables = rows.PropertyValues().Where(row => (bool?)row["consumable"] == true)
            .Select(row => (string?)row["sku"]).ToHashSet();
        var closed = orders.Properties()
            .Where(order => (string?)order.Value["state"] == Closed && consumables.Contains((string?)order.Value["product"])).ToList();
        foreach (var old in closed.SkipLast(MostClosedOrders)) old.Remove();
    }

    private static IEnumerable<JObject> SkillsOf(JToken? sale) =>
        (sale?["prizes"] ?? new JArray()).Zip(sale?["amounts"] ?? new JArray(), (skill, amount) => new JObject
        {
            ["type"] = "CONSUMABLES", ["json"] = skill, ["value"] = amount,
        });

    private static string ReadOrderId(string receipt)
    {
        try { return (string?)Json.Parse(receipt)["order"] ?? ""; }
        catch (Newtonsoft.Json.JsonException) { throw new Refusal(Refusal.InvalidReceipt); }
    }

    private static JObject Reply(Account account) => new()
    {
        ["marbles"] = account.Document["marbles"],
        ["orders"] = new JArray(account.Orders.Properties().Select(order => new JObject
        {
            ["id"] = order.Name, ["product"] = order.Value["product"], ["time"] = (int?)order.Value["time"] ?? 0,
            ["isOpen"] = (string?)order.Value["state"] != Closed,
        })),
    };
}
