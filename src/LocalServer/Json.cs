using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

internal static class Json
{
    // Without this setting, texts that look like dates would be converted.
    private static readonly JsonSerializerSettings s_settings = new() { DateParseHandling = DateParseHandling.None };

    public static JObject Parse(string text) =>
        JsonConvert.DeserializeObject<JObject>(text, s_settings)
        ?? throw new JsonReaderException("The text is empty or null, but must be a JSON object");
}
