using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Copies of the game's saves, kept as they come.</summary>
internal static class Saves
{
    public static JObject Store(Request request)
    {
        var time = request.Number("data_time");
        request.Account.Saves[request.Text("data_name")] = request.Text("body");
        request.Account.Player["data_save_time"] = time;
        return [];
    }

    public static JObject Load(Request request) => new()
    {
        ["body"] = request.Account.Saves[request.Text("data_name")] ?? throw new Refusal(Refusal.NothingStored),
    };
}
