using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Values that the server sets for its players.</summary>
internal static class Variables
{
    public static void Set(Request request) => request.Account.Records["gameVariables"] = new JObject
    {
        // For how many seconds the client may ask which advertisement brought the player: there are none here.
        ["try_to_attribute"] = new JObject { ["name"] = "try_to_attribute", ["type"] = "long", ["value"] = "0" },
    };
}
