using Newtonsoft.Json.Linq;
using Pax.LocalServer.Kit;

namespace Pax.LocalServer;

/// <summary>What an emergency may bring is put aside when it begins, and paid out once.</summary>
internal static class EmergencyGems
{
    private const string PutAside = "emergencyGems";

    public static JObject Reserve(Request request)
    {
        var prize = request.Table("emergencyRewards").PropertyValues().FirstOrDefault(row => (string?)row["resource"] == "GEMS")
            ?? throw new Refusal(Refusal.PrizeNotFound);
        var gems = (int?)prize["value"] ?? 0;
        request.Account.Document[PutAside] = gems;
        return new JObject { ["prizeGems"] = gems };
    }

    /// <summary>Asked again it says the same, and adds nothing.</summary>
    public static JObject Claim(Request request)
    {
        var account = request.Account;
        var gems = (int?)request.Account.Document[PutAside] ?? 0;
        account.Document.Remove(PutAside);
        if (gems > 0) account.Add("gems", gems);
        return new JObject { ["player"] = new JObject { ["resources"] = new JObject { ["gems"] = account.Resources["gems"] } } };
    }
}
