using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Values that the server sets for its players, so that they can differ without a new version of the game.</summary>
internal static class Variables
{
    public static void Set(Request request) => request.Account.Records["gameVariables"] = new JObject
    {
        // For how many seconds the client may ask which advertisement brought the player: there are none here.
        Of("try_to_attribute", "long", "0"),

        // The session that shows the first sales.
        Of("sales_ses", "string", "3"),
    };

    private static JProperty Of(string name, string type, string value) =>
        new(name, new JObject { ["name"] = name, ["type"] = type, ["value"] = value });
}
