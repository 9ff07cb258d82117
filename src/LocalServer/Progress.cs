using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>How far the player is in each chapter.</summary>
internal static class Progress
{
    public static JObject Set(Request request)
    {
        var chapter = request.Text("chapter");
        var record = new JObject { ["id"] = chapter, ["currentLevel"] = request.Number("current_level") };
        request.Account.RecordsOf("progress")[chapter] = record;
        return new JObject { ["dynamicData"] = new JObject { ["progress"] = new JObject { [chapter] = record } } };
    }
}
