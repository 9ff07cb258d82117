using Newtonsoft.Json.Linq;

namespace Pax.LocalServer.Kit;

/// <summary>Changes the player's name, picture and balances, and ranks him among other players.</summary>
internal static class Users
{
    private const int MostLetters = 20;

    public static JObject UpdateNick(Request request)
    {
        var nick = request.Text("nick").Trim();
        if (nick is "" or { Length: > MostLetters } || request.Table("players").ContainsKey(nick)) throw new Refusal(Codes.InvalidNick);
        request.Account.Player["nick"] = nick;
        return request.Reply();
    }

    public static JObject ChangeAvatar(Request request)
    {
        request.Account.Player["avatar"] = request.Text("avatar");
        return request.Reply();
    }

    /// <summary>Buys a resource for premium currency. At least 1 of that currency must remain, as in the client's KitUserController.</summary>
    public static JObject ConvertResource(Request request)
    {
        var amount = request.Number("amount");
        if (amount <= 0) throw new Refusal(Refusal.BadParameters);
        return BuyWithPremiumOrRefuse(request, request.Text("resource"), amount, mustKeep: 1, Refusal.TooExpensive);
    }

    /// <summary>
    /// Fills the player's stock of a resource for premium currency, up to the percentage of its capacity that the request names, or else to 100%.
    /// </summary>
    public static JObject FillWarehouse(Request request)
    {
        var resource = request.Text("resource");
        var share = request.Optional("percentage") is null ? 100 : request.Number("percentage");
        var room = (long)Buildings.LoadRules(request).CapacityFor(resource) * Math.Clamp(share, 0, 100) / 100;
        var missing = (int)room - ((int?)request.Account.Resources[resource] ?? throw new Refusal(Codes.UnknownResource));
        if (missing <= 0) throw new Refusal(Codes.FillAlreadyMax);
        return BuyWithPremiumOrRefuse(request, resource, missing, mustKeep: 0, Codes.FillInsufficientPremium);
    }

    public static JObject RefreshRanking(Request request) => new() { ["rankingData"] = Rankings(request) };

    /// <summary>Returns all players by their "elo" rating, highest first, with the position of this player.</summary>
    public static JObject Rankings(Request request)
    {
        var player = request.Account.Player;
        var own = request.Account.Id;
        var elo = (int?)player["elo"] ?? 0;
        var rows = request.Table("players").PropertyValues()
            .Select(other => (Id: (string?)other["id"], Nick: (string?)other["nick"], Elo: (int?)other["elo"] ?? 0))
            .Append((Id: own, Nick: (string?)player["nick"], Elo: elo)).OrderByDescending(row => row.Elo).ToList();
        return new JObject
        {
            ["rankings"] = new JObject
            {
                ["ELO"] = new JObject
                {
                    ["ranking"] = new JArray(rows.Select(row => new JObject
                    {
                        ["id_user"] = row.Id, ["nick"] = row.Nick, ["ranking_score"] = row.Elo,
                    })),
                    ["position"] = rows.FindIndex(row => row.Id == own) + 1,
                    ["score"] = elo,
                },
            },
        };
    }

    private static JObject BuyWithPremiumOrRefuse(Request request, string resource, int amount, int mustKeep, int tooExpensive)
    {
        var warehouse = Buildings.LoadRules(request).resources;
        var account = request.Account;
        if (account.Resources[resource] is null || warehouse.GetDefinition(resource) is not { premium: false })
            throw new Refusal(Codes.UnknownResource);
        var currency = warehouse.GetPremiumId();
        var price = warehouse.CalculateConversionToPremium(resource, amount);
        if (warehouse.GetPremium() - (long)price < mustKeep || !account.TrySpend(currency, price)) throw new Refusal(tooExpensive);
        account.Add(resource, amount);
        return request.Reply();
    }
}
