using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Everything that the server keeps of one player, as one document.</summary>
internal sealed class Account(JObject document)
{
    private const int DaysAhead = 7;

    public JObject Document => document;
    public string Id => (string)Player["id_user"]!;

    /// <summary>A reply may carry any part of it as "player".</summary>
    public JObject Player => Part(document, "player");
    public JObject Resources => Part(Player, "resources");

    /// <summary>Links to accounts of the platform, by its name.</summary>
    public JObject Links => Part(Player, "social_network_data");
    public bool IsLinkedTo(string platformId) => Links.PropertyValues().Any(link => (string?)link["id"] == platformId);

    /// <summary>By kind, then by id. A reply carries them as "dynamicData", each one whole: what it lacks becomes zero.</summary>
    public JObject Records => Part(document, "dynamicData");

    /// <summary>Of furnished rooms, with the time when each was given.</summary>
    public JObject ClaimedPrizes => Part(document, "roomPrizes");

    /// <summary>Paid in the store, in the order in which they were.</summary>
    public JObject Orders => Part(document, "orders");

    public JObject RecordsOf(string kind) => Part(Records, kind);

    /// <summary>Whoever first came while his clock ran ahead has come today.</summary>
    public void LimitFirstSession(int now)
    {
        if ((int?)Player["first_session"] > now) Player["first_session"] = now;
    }

    /// <summary>
    /// True once for each day of the player, however he sets his clock. One that ran far ahead holds up the days for a week at most.
    /// </summary>
    public bool BeginDay(int day)
    {
        var latest = (int?)document["day"];
        if (latest > day + DaysAhead) document["day"] = day;
        if (day <= latest) return false;
        document["day"] = day;
        return true;
    }

    private static JObject Part(JObject whole, string name)
    {
        if (whole[name] is not JObject part) whole[name] = part = [];
        return part;
    }
}
