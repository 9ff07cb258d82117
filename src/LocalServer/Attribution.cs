using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Tells the game which advertising campaign brought the player. This server always answers "none".</summary>
internal static class Attribution
{
    public static JObject Resolve(Request request)
    {
        request.Account.Player["campaign"] = "none";
        return new JObject { ["player"] = new JObject { ["campaign"] = "none" } };
    }
}
