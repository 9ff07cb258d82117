using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Which advertisement brought the player: there are none.</summary>
internal static class Attribution
{
    public static JObject Resolve(Request request)
    {
        request.Account.Player["campaign"] = "none";
        return new JObject { ["player"] = new JObject { ["campaign"] = "none" } };
    }
}
