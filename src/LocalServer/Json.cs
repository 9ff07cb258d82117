using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

internal static class Json
{
    // A player's text that looks like a date stays the text that it is.
    private static readonly JsonSerializerSettings s_settings = new() { DateParseHandling = DateParseHandling.None };

    public static JObject Parse(string text) =>
        JsonConvert.DeserializeObject<JObject>(text, s_settings) ?? throw new JsonReaderException("There is no JSON in it");
}
