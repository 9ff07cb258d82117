using Newtonsoft.Json.Linq;

namespace Pax.LocalServer.Kit;

/// <summary>Clans of invented players, and those that the player has founded. Each account has its own copy of all clans.</summary>
internal static class Clans
{
    private const int MostLetters = 30, Hour = 3600;

    /// <summary>Founds a clan, whose leader and first member is the player. The client chooses the clan's id.</summary>
    public static JObject Create(Request request)
    {
        var clans = request.Account.RecordsOf("clans");
        var id = request.Text("clanId");
        var name = request.Text("name").Trim();
        if (OwnId(request) != "") throw new Refusal(Codes.AlreadyInClan);
        if (name is "" or { Length: > MostLetters }) throw new Refusal(Codes.ClanInvalidName);
        if (clans.ContainsKey(id) || IsNameUsed(clans, name)) throw new Refusal(Codes.ClanNameUsed);
        var smallestLevel = (int?)request.Config()["clan_creation_min_level"] ?? 0;
        if (LevelOf(request) < smallestLevel) throw new Refusal(Codes.ClanNotEnoughLevel);

        PayForCreationOrRefuse(request);
        clans[id] = NewClan(request, id, name);
        AddPlayer(request, clans[id]!);
        return Reply(request, id);
    }

    private static bool IsNameUsed(JObject clans, string name) =>
        clans.PropertyValues().Any(clan => name.Equals((string?)clan["name"], StringComparison.OrdinalIgnoreCase));

    private static void PayForCreationOrRefuse(Request request)
    {
        var resource = (string?)request.Config()["clan_creation_resource"] ?? "";
        if (resource == "") return;
        var price = (int?)request.Config()["clan_creation_resource_amount"] ?? 0;
        if (!request.Account.TrySpend(resource, price)) throw new Refusal(Codes.ClanNotEnoughResources);
    }

    private static JObject NewClan(Request request, string id, string name) => new()
    {
        ["id"] = id,
        ["name"] = name,
        ["description"] = request.Text("description"),
        ["leaderId"] = request.Account.Player["id_user"],
        ["visuals"] = request.Object("visuals") ?? [],
        ["maxMembers"] = request.Config()["clan_max_members"],
        ["members"] = new JObject(),
    };

    public static JObject Find(Request request)
    {
        var text = request.Text("fuzzyName");
        return Reply(request, clan => ((string?)clan["name"] ?? "").Contains(text, StringComparison.OrdinalIgnoreCase));
    }

    public static JObject FindSuggestions(Request request) => Reply(request, HasRoom);

    public static JObject Get(Request request) => Reply(request, IdOf(FindClanOrRefuse(request)));

    public static JObject Join(Request request)
    {
        var clan = FindClanOrRefuse(request);
        var player = request.Account.Player;
        var config = request.Config();
        if (OwnId(request) != "") throw new Refusal(Codes.AlreadyInClan);
        if (EndOfWait("clanLeaveDate", "clan_join_min_hours") > request.Now) throw new Refusal(Codes.ClanExitDelay);
        if (EndOfWait("clanExpelDate", "clan_expel_min_hours") > request.Now) throw new Refusal(Codes.ClanExitDelay);
        if (!HasRoom(clan)) throw new Refusal(Codes.ClanIsFull);
        AddPlayer(request, clan);
        return Reply(request, IdOf(clan));

        long EndOfWait(string date, string hours) => ((long?)player[date] ?? 0) + ((long?)config[hours] ?? 0) * Hour;
    }

    /// <summary>Removes the player from his clan. If he was its leader, the next member becomes leader, or else the next player who joins.</summary>
    public static JObject Leave(Request request)
    {
        var clan = FindClanOrRefuse(request);
        var id = request.Account.Id;
        if (OwnId(request) != IdOf(clan)) throw new Refusal(Codes.NotInClan);
        var player = request.Account.Player;
        RemoveMemberAndReplaceLeader(clan, id);
        player["clanId"] = "";
        player["clanName"] = "";
        player["clanLeaveDate"] = request.Now;
        return Reply(request, IdOf(clan));
    }

    public static JObject Kick(Request request)
    {
        var clan = FindLedClanOrRefuse(request);
        var member = request.Text("memberId");
        if (IdOf(clan) != request.Text("clanId")) throw new Refusal(Codes.ClanNotEnoughPermissions);
        if (member == request.Account.Id || clan["members"]![member] is null) throw new Refusal(Codes.NotInClan);
        RemoveMemberAndReplaceLeader(clan, member);
        return Reply(request, IdOf(clan));
    }

    public static JObject Update(Request request)
    {
        var clan = FindLedClanOrRefuse(request);
        if (request.Optional("description") is { } description) clan["description"] = description;
        if (request.Object("visuals") is { } visuals) clan["visuals"] = request.Account.Player["clanVisuals"] = visuals;
        return Reply(request, IdOf(clan));
    }

    private static string OwnId(Request request) =>
        (string?)request.Account.Player["clanId"] is { } id and not "none" ? id : "";

    private static string IdOf(JToken clan) => (string)clan["id"]!;
    private static int LevelOf(Request request) => (int?)request.Account.Records["main_player"]?["level"] ?? 0;
    private static bool HasRoom(JToken clan) => ((JObject)clan["members"]!).Count < ((int?)clan["maxMembers"] ?? 0);

    private static JToken FindClanOrRefuse(Request request) =>
        request.Account.RecordsOf("clans")[request.Text("clanId")] ?? throw new Refusal(Codes.NoClanFound);

    private static JToken FindLedClanOrRefuse(Request request)
    {
        if (request.Account.RecordsOf("clans")[OwnId(request)] is not { } clan) throw new Refusal(Codes.NotInClan);
        return (string?)clan["leaderId"] == request.Account.Id ? clan : throw new Refusal(Codes.ClanNotEnoughPermissions);
    }

    private static void AddPlayer(Request request, JToken clan)
    {
        var player = request.Account.Player;
        var members = (JObject)clan["members"]!;
        if (members.Count == 0) clan["leaderId"] = player["id_user"];
        members[request.Account.Id] = new JObject
        {
            ["id"] = player["id_user"], ["nick"] = player["nick"], ["elo"] = player["elo"] ?? 0, ["level"] = LevelOf(request),
        };
        clan["membersCount"] = members.Count;
        player["clanId"] = clan["id"];
        player["clanName"] = clan["name"];
        player["clanVisuals"] = clan["visuals"];
    }

    private static void RemoveMemberAndReplaceLeader(JToken clan, string member)
    {
        var members = (JObject)clan["members"]!;
        members.Remove(member);
        clan["membersCount"] = members.Count;
        if ((string?)clan["leaderId"] == member) clan["leaderId"] = members.Properties().FirstOrDefault()?.Name ?? "";
    }

    private static JObject Reply(Request request, string id) => Reply(request, clan => IdOf(clan) == id);

    private static JObject Reply(Request request, Func<JToken, bool> isIncluded)
    {
        var clans = request.Account.RecordsOf("clans").Properties().Where(clan => isIncluded(clan.Value)).ToList();
        var reply = request.Reply();
        reply["dynamicData"]!["clans"] = new JObject(clans);
        reply["clanIds"] = new JArray(clans.Select(clan => clan.Name));
        return reply;
    }
}
