using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>
/// Gives each player one sale at a time. Each lasts three days, and then the next of the table "salesInfo" follows. The first starts with the
/// player's first session.
/// </summary>
internal static class Sales
{
    private const int SecondsOfSale = 3 * 24 * 3600;

    public static JObject Refresh(Request request)
    {
        ReplaceCurrentSale(request);
        var sales = request.Account.Records["sales"];
        return new JObject { ["noSales"] = sales is null, ["dynamicData"] = new JObject { ["sales"] = sales ?? new JObject() } };
    }

    public static void ReplaceCurrentSale(Request request)
    {
        var ids = request.Table("salesInfo").Properties().Select(sale => sale.Name).ToList();
        if (ids.Count == 0)
        {
            request.Account.Records.Remove("sales");
            return;
        }
        var begin = (int?)request.Account.Player["first_session"] ?? 0;
        var turn = Math.Max(0, request.Now - begin) / SecondsOfSale;
        var id = ids[turn % ids.Count];
        request.Account.Records["sales"] = new JObject
        {
            [id] = new JObject
            {
                ["id"] = id,
                ["in_app"] = id,
                ["start_time"] = begin + turn * SecondsOfSale,
                ["end_time"] = begin + (turn + 1) * SecondsOfSale,
            },
        };
    }
}
