using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Torvane.Online;

/// <summary>What analytics may learn of a call: nothing that opens an account, names a person or follows a device.</summary>
internal static class CallReports
{
    private static readonly HashSet<string> s_private = new(StringComparer.OrdinalIgnoreCase)
    {
        "session", "receipt", "key", "token", "email", "body", "IDFA", "IDFV", "advertising_id", "call_key", "attribution_id",
        "socialNetworkId", "social_network_data",
    };

    public static Dictionary<string, object?> ParametersToReport(this CallBase call) =>
        call.callParameters.Where(parameter => !s_private.Contains(parameter.Key) && !IsAccount(call, parameter.Key)).ToDictionary();

    /// <summary>On a computer the account of the platform is the number of the device.</summary>
    private static bool IsAccount(CallBase call, string parameter) =>
        call is CallCheckLink or CallUpdateLink && parameter == "id";

    public static string ReplyToReport(string reply)
    {
        try
        {
            var json = JObject.Parse(reply);
            var secrets = json.Descendants().OfType<JProperty>().Where(member => s_private.Contains(member.Name));
            foreach (var secret in secrets.ToList()) secret.Remove();
            return json.ToString(Formatting.None);
        }
        catch (JsonException) when (!reply.TrimStart().StartsWith('{')) { return reply; }
        catch (JsonException) { return "(broken)"; }
    }
}
