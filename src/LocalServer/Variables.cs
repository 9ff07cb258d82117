using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Variables that the server sends at login, so that they can be changed without a new version of the game.</summary>
internal static class Variables
{
    public static void AddToAccount(Request request) => request.Account.Records["gameVariables"] = new JObject
    {
        // Seconds during which the client asks which advertisement brought the player. This server doesn't know any.
        Of("try_to_attribute", "long", "0"),

        // Number of the first session in which the player sees sales.
        Of("sales_ses", "string", "3"),
    };

    private static JProperty Of(string name, string type, string value) =>
        new(name, new JObject { ["name"] = name, ["type"] = type, ["value"] = value });
}
