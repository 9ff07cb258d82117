using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Stores the level that the player has reached in each chapter, and other counters.</summary>
internal static class Progress
{
    public static JObject Set(Request request)
    {
        var chapter = request.Text("chapter");
        var record = Write(request.Account, chapter, request.Number("current_level"));
        return new JObject { ["dynamicData"] = new JObject { ["progress"] = new JObject { [chapter] = record } } };
    }

    public static int Read(Account account, string id) => (int?)account.RecordsOf("progress")[id]?["currentLevel"] ?? 0;

    public static JObject Write(Account account, string id, int level)
    {
        var record = new JObject { ["id"] = id, ["currentLevel"] = level };
        account.RecordsOf("progress")[id] = record;
        return record;
    }
}
