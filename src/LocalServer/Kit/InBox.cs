using Newtonsoft.Json.Linq;

namespace Pax.LocalServer.Kit;

/// <summary>The player's inbox: messages, some of which contain prizes.</summary>
internal static class InBox
{
    public static JObject Refresh(Request request)
    {
        var messages = MessagesOf(request);
        foreach (var old in messages.Properties().Where(message => (int?)message.Value["expiration"] < request.Now).ToList()) old.Remove();
        return UpdateCountAndReply(request);
    }

    public static JObject Delete(Request request)
    {
        TakeMessageOrRefuse(request);
        return UpdateCountAndReply(request);
    }

    public static JObject Claim(Request request)
    {
        var message = TakeMessageOrRefuse(request);
        var loot = message["body"]?["loot"] as JArray ?? [];
        var gacha = (string?)message["gacha"] ?? "";
        if (loot.Count == 0 && gacha == "") throw new Refusal(Codes.MessageHasNoRewards); // The message stays, since the account isn't saved then.
        foreach (var prize in loot) Chests.Give(request, prize);
        var drawn = gacha == "" ? [] : Chests.DrawAndGive(request, gacha);
        var reply = UpdateCountAndReply(request, Chests.Prizes);
        reply["prizes"] = new JArray(loot.Concat(drawn));
        return reply;
    }

    /// <summary>Removes a message from the inbox and returns it. Refuses if it has expired or isn't of this type.</summary>
    public static JToken TakeMessageOrRefuse(Request request, string? type = null)
    {
        var messages = MessagesOf(request);
        var id = request.Text("message_id");
        if (messages[id] is not { } message) throw new Refusal(Codes.MessageNotFound);
        if (type is not null && (string?)message["type"] != type) throw new Refusal(Codes.MessageNotFound);
        if ((int?)message["expiration"] < request.Now) throw new Refusal(Codes.MessageNotFound);
        messages.Remove(id);
        return message;
    }

    public static JObject UpdateCountAndReply(Request request, params ReadOnlySpan<string> more)
    {
        if (request.Account.Records["inbox"] is JObject inbox)
        {
            inbox["message_count"] = MessagesOf(request).Count;
            inbox["last_refresh"] = request.Now;
        }
        return request.Reply(["inbox", .. more]);
    }

    private static JObject MessagesOf(Request request)
    {
        var inbox = request.Account.RecordsOf("inbox");
        if (inbox["messages"] is not JObject messages) inbox["messages"] = messages = [];
        return messages;
    }
}
