using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>
/// All sales in turn, one at a time, three days each. They count from the player's first session: so he has time to collect the
/// marbles for the first.
/// </summary>
internal static class Sales
{
    private const int Seconds = 3 * 24 * 3600;

    public static JObject Refresh(Request request)
    {
        Renew(request);
        var sales = request.Account.Records["sales"];
        return new JObject { ["noSales"] = sales is null, ["dynamicData"] = new JObject { ["sales"] = sales ?? new JObject() } };
    }

    public static void Renew(Request request)
    {
        var ids = request.Table("salesInfo").Properties().Select(sale => sale.Name).ToList();
        if (ids.Count == 0)
        {
            request.Account.Records.Remove("sales");
            return;
        }
        var begin = (int?)request.Account.Player["first_session"] ?? 0;
        var turn = Math.Max(0, request.Now - begin) / Seconds;
        var id = ids[turn % ids.Count];
        request.Account.Records["sales"] = new JObject
        {
            [id] = new JObject
            {
                ["id"] = id, ["in_app"] = id, ["start_time"] = begin + turn * Seconds, ["end_time"] = begin + (turn + 1) * Seconds,
            },
        };
    }
}
