using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pax.LocalServer.Kit;

namespace Pax.LocalServer;

/// <summary>
/// What the player has claimed in his season, and whether he has its pass. Prizes lie in pairs: at even places they need the pass,
/// at odd ones they are free. Gems are paid out here, all else by the game.
/// </summary>
internal static class Seasons
{
    private const string Season = "currentSeasonId", Pass = "seasonPremiumPurchased", Free = "seasonFreePrizeIndex",
        Premium = "seasonPremiumPrizeIndex";

    /// <summary>A new one begins with nothing claimed. Whoever begins the same again, after a kill or in a new practice, keeps what he has.</summary>
    public static JObject Init(Request request)
    {
        var id = request.Text("season");
        var player = request.Account.Player;
        if (!request.Table("seasons").ContainsKey(id)) throw new Refusal(Refusal.SeasonInvalid);
        if ((string?)player[Season] != id)
        {
            player[Season] = id;
            player[Pass] = 0;
            player[Free] = "[]";
            player[Premium] = "[]";
        }
        return Reply(request);
    }

    public static JObject ClaimFree(Request request) => Claim(request, Free, isPremium: false);
    public static JObject ClaimPremium(Request request) => Claim(request, Premium, isPremium: true);

    /// <summary>Whoever has paid for it, alone or in the pack with its helper.</summary>
    public static JObject PurchasePremium(Request request)
    {
        var row = RowOf(request);
        var products = new[] { "in_app", "pack_in_app" }.Select(offer => request.Table("inApps")[(string?)row[offer] ?? ""]?["sku"])
            .Select(sku => (string?)sku).OfType<string>().ToHashSet();
        if (!request.Account.Orders.PropertyValues().Any(order => products.Contains((string)order["product"]!)))
            throw new Refusal(Refusal.SeasonWithoutPass);
        request.Account.Player[Pass] = 1;
        return Reply(request);
    }

    /// <summary>Asked again, it says the same and adds nothing.</summary>
    private static JObject Claim(Request request, string list, bool isPremium)
    {
        var row = RowOf(request);
        var index = request.Number("prizeIndex");
        var player = request.Account.Player;
        if (index < 0 || index >= (row["prize_goals"] as JArray)?.Count || index % 2 == 0 != isPremium)
            throw new Refusal(Refusal.SeasonPrizeNotFound);
        if (isPremium && (int?)player[Pass] != 1) throw new Refusal(Refusal.SeasonWithoutPass);
        var claimed = JArray.Parse((string?)player[list] ?? "[]");
        if (!claimed.Values<int>().Contains(index))
        {
            if ((string?)row["prize_types"]?[index] == "gems") request.Account.Add("gems", (int?)row["prize_amounts"]?[index] ?? 0);
            claimed.Add(index);
            player[list] = claimed.ToString(Formatting.None);
        }
        return Reply(request);
    }

    /// <summary>Only of the season that the account is about.</summary>
    private static JToken RowOf(Request request) =>
        request.Text("season") is var id && (string?)request.Account.Player[Season] == id && request.Table("seasons")[id] is { } row
            ? row : throw new Refusal(Refusal.SeasonInvalid);

    private static JObject Reply(Request request)
    {
        var player = request.Account.Player;
        return new JObject
        {
            ["player"] = new JObject
            {
                ["resources"] = new JObject { ["gems"] = request.Account.Resources["gems"] },
                [Season] = player[Season], [Pass] = player[Pass], [Free] = player[Free], [Premium] = player[Premium],
            },
        };
    }
}
