using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Prizes for furnishing rooms. Each can be claimed once. The server adds gems, and the game delivers all other prizes.</summary>
internal static class RoomPrizes
{
    public static JObject Claim(Request request)
    {
        var room = request.Text("office_name");
        var tier = request.Number("office_tier");
        var index = request.Number("prize_index");
        var (resource, amount) = FindPrizeOrRefuse(request.Tables, room, tier, index);
        var claimed = request.Account.ClaimedPrizes;
        if (!claimed.TryAdd($"{room}/{tier}/{index}", request.Now)) throw new Refusal(Refusal.PrizeClaimed);
        var doesGameDeliverPrize = !request.IsPremium(resource);
        if (doesGameDeliverPrize) return [];
        var balance = (int)request.Account.Resources[resource]! + amount;
        request.Account.Resources[resource] = balance;
        return new JObject { ["player"] = new JObject { ["resources"] = new JObject { [resource] = balance } } };
    }

    private static (string Resource, int Amount) FindPrizeOrRefuse(JObject tables, string room, int tier, int index)
    {
        var tiers = tables["zones"]?[room]?["improvementTiers"] as JArray;
        if (tiers is null || tier < 0 || tier >= tiers.Count) throw new Refusal(Refusal.PrizeNotFound);
        var row = tables["improvementTiers"]?[(string)tiers[tier]!];
        var amounts = row?["prize"] as JArray;
        if (row is null || amounts is null || index < 0 || index >= amounts.Count) throw new Refusal(Refusal.PrizeNotFound);
        return ((string)row["prizeResource"]![index]!, (int)amounts[index]);
    }
}
