using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pax.LocalServer.Kit;

namespace Pax.LocalServer;

/// <summary>
/// The prizes that the player has claimed in the current season, and whether he has its pass. Prizes with an even index need the pass, those with
/// an odd index are free. The server adds gems, and the game delivers all other prizes.
/// </summary>
internal static class Seasons
{
    private const string Season = "currentSeasonId", HasPass = "seasonPremiumPurchased", ClaimedFreePrizes = "seasonFreePrizeIndex",
        ClaimedPremiumPrizes = "seasonPremiumPrizeIndex";

    /// <summary>Starts a season, without a pass or claimed prizes. If the account already has this season, nothing changes.</summary>
    public static JObject Init(Request request)
    {
        var id = request.Text("season");
        var player = request.Account.Player;
        if (!request.Table("seasons").ContainsKey(id)) throw new Refusal(Refusal.SeasonInvalid);
        if ((string?)player[Season] != id)
        {
            player[Season] = id;
            player[HasPass] = 0;
            player[ClaimedFreePrizes] = "[]";
            player[ClaimedPremiumPrizes] = "[]";
        }
        return Reply(request);
    }

    public static JObject ClaimFree(Request request) => Claim(request, ClaimedFreePrizes, isPremium: false);
    public static JObject ClaimPremium(Request request) => Claim(request, ClaimedPremiumPrizes, isPremium: true);

    /// <summary>Gives the player the pass, if he has bought it in the store, alone or together with the season's helper.</summary>
    public static JObject PurchasePremium(Request request)
    {
        var row = FindRowOrRefuse(request);
        var skusWithPass = new[] { "in_app", "pack_in_app" }.Select(offer => request.Table("inApps")[(string?)row[offer] ?? ""]?["sku"])
            .Select(sku => (string?)sku).OfType<string>().ToHashSet();
        var hasPaid = request.Account.Orders.PropertyValues().Any(order => skusWithPass.Contains((string)order["product"]!));
        if (!hasPaid) throw new Refusal(Refusal.SeasonWithoutPass);
        request.Account.Player[HasPass] = 1;
        return Reply(request);
    }

    /// <summary>Marks a prize as claimed, and adds its gems. A repeated request adds nothing, and gets the same answer.</summary>
    private static JObject Claim(Request request, string claimedPrizesKey, bool isPremium)
    {
        var row = FindRowOrRefuse(request);
        var index = request.Number("prizeIndex");
        var player = request.Account.Player;
        var needsPass = index % 2 == 0;
        if (index < 0 || index >= (row["prize_goals"] as JArray)?.Count) throw new Refusal(Refusal.SeasonPrizeNotFound);
        if (needsPass != isPremium) throw new Refusal(Refusal.SeasonPrizeNotFound);
        if (isPremium && (int?)player[HasPass] != 1) throw new Refusal(Refusal.SeasonWithoutPass);
        var claimed = JArray.Parse((string?)player[claimedPrizesKey] ?? "[]");
        if (!claimed.Values<int>().Contains(index))
        {
            if ((string?)row["prize_types"]?[index] == "gems") request.Account.Add("gems", (int?)row["prize_amounts"]?[index] ?? 0);
            claimed.Add(index);
            player[claimedPrizesKey] = claimed.ToString(Formatting.None);
        }
        return Reply(request);
    }

    /// <summary>Returns the table row of the season that the request names. Refuses if it isn't the player's current season.</summary>
    private static JToken FindRowOrRefuse(Request request)
    {
        var id = request.Text("season");
        if ((string?)request.Account.Player[Season] != id) throw new Refusal(Refusal.SeasonInvalid);
        return request.Table("seasons")[id] ?? throw new Refusal(Refusal.SeasonInvalid);
    }

    private static JObject Reply(Request request)
    {
        var player = request.Account.Player;
        return new JObject
        {
            ["player"] = new JObject
            {
                ["resources"] = new JObject { ["gems"] = request.Account.Resources["gems"] },
                [Season] = player[Season], [HasPass] = player[HasPass],
                [ClaimedFreePrizes] = player[ClaimedFreePrizes], [ClaimedPremiumPrizes] = player[ClaimedPremiumPrizes],
            },
        };
    }
}
