using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Links the player's account to those on platforms, and stores the token of his device for push messages.</summary>
internal static class Links
{
    public static JObject Check(Request request)
    {
        if (!request.Account.IsLinkedTo(request.Text("id"))) throw new Refusal(Refusal.NoLink);
        return Reply(request);
    }

    public static JObject Update(Request request)
    {
        var network = request.Text("socialNetwork");
        var id = request.Text("id");
        var links = request.Account.Links;
        var isLinkedToOtherId = links[network] is { } old && (string?)old["id"] != id;
        if (isLinkedToOtherId && !request.Flag("forceOverride")) throw new Refusal(Refusal.LinkExists);
        links[network] = new JObject
        {
            ["id"] = id,
            ["social_network"] = network,
            ["real_name"] = request.Optional("realName"),
            ["email"] = request.Optional("email"),
            ["extra"] = request.Optional("extra"),
        };
        return Reply(request);
    }

    public static JObject UpdateToken(Request request)
    {
        request.Account.Document["token"] = request.Text("token");
        return new JObject { ["session"] = request.Text("session") };
    }

    private static JObject Reply(Request request) =>
        new() { ["player"] = new JObject { ["social_network_data"] = request.Account.Links } };
}
