using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Web;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Pax.Engine;
using Pax.LocalServer.Kit;

namespace Pax.LocalServer;

/// <summary>
/// The game's server inside the game: it speaks the same protocol, so the client can't tell it from a real one. Both know the
/// key that signs requests.
/// </summary>
/// <param name="bundle">The tables that it serves; the build's own unless given.</param>
public sealed class GameServer(World world, string key, StaticBundle? bundle = null) : HttpMessageHandler
{
    private const int MostAnswers = 20;

    /// <summary>What a player who is logged in can ask for. Each subject of the game adds its own.</summary>
    private static readonly Dictionary<string, Command> s_commands = new(KitCommands.All)
    {
        ["Buy/InApp"] = Store.Grant,
        ["Buy/InGame"] = InGames.Buy,
        ["GameData/Refresh"] = request => new JObject { ["gameData"] = request.Tables.DeepClone() },
        ["OfficeRoom/ClaimPrize"] = RoomPrizes.Claim,
        ["Progress/Set"] = Progress.Set,
        ["Purchases/Close"] = Purchases.Close,
        ["Quests/Claim"] = Quests.Claim,
        ["Sales/Purchase"] = Store.Grant,
        ["Sales/Refresh"] = Sales.Refresh,
        ["Save/SaveData"] = Saves.Store,
        ["Save/LoadData"] = Saves.Load,
        ["Season/ClaimFreePrize"] = Seasons.ClaimFree,
        ["Season/ClaimPremiumPrize"] = Seasons.ClaimPremium,
        ["Season/InitSeason"] = Seasons.Init,
        ["Season/PurchasePremium"] = Seasons.PurchasePremium,
        ["Spin/Launch"] = Spins.Launch,
        ["Spin/LaunchForFree"] = Spins.LaunchForFree,
        ["Store/Close"] = Store.Close,
        ["Store/Open"] = Store.Open,
        ["Store/Pay"] = Store.Pay,
        ["Teacher/Exchange"] = Spins.Exchange,
        ["User/CheckLink"] = Links.Check,
        ["User/DroneClaim"] = EmergencyGems.Claim,
        ["User/DroneKill"] = EmergencyGems.Reserve,
        ["User/ResolveAttribution"] = Attribution.Resolve,
        ["User/UpdateLink"] = Links.Update,
        ["User/UpdateToken"] = Links.UpdateToken,
        ["User/UsePremiumName"] = Purse.Spend,
    };

    private readonly Accounts _accounts = new(world);

    /// <summary>Read on another core while the game begins.</summary>
    private readonly Task<StaticBundle> _bundle =
        bundle is null ? Task.Run(() => StaticBundle.OfBuild(world.Options.ContentFolder)) : Task.FromResult(bundle);

    /// <summary>The running session of each player.</summary>
    private readonly Dictionary<string, string> _sessions = [];

    /// <summary>The latest, by the key of their call.</summary>
    private readonly OrderedDictionary<string, JObject> _answers = [];

    /// <summary>The key of the latest login, whose answer is long: an older one is of no use to anybody.</summary>
    private string _login = "";

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
    {
        var path = request.RequestUri!.AbsolutePath;
        if (request.Method == HttpMethod.Get) return Get(path);
        var sent = request.Content is null ? "" : await request.Content.ReadAsStringAsync(cancellation);
        var form = HttpUtility.ParseQueryString(sent);
        var reply = Answer(path.Split(".php/")[^1], form["data"] ?? "", form["data2"] ?? "");
        return Page(HttpStatusCode.OK, reply.ToString(Formatting.None));
    }

    /// <summary>What is drawn or written anew between two versions of the game lies in its content, in a folder of its own.</summary>
    private string? FindBundle(string path) =>
        path.Split('/') is [.., "bundles", var name] ? world.Content.ReadText($"bundles/{name}") : null;

    private static HttpResponseMessage Page(HttpStatusCode status, string text) =>
        new(status) { Content = new StringContent(text) };

    /// <summary>The player's country, a bundle, or the copy of a save: `…/user_data/…/index5f3a9c/Save`.</summary>
    private HttpResponseMessage Get(string path)
    {
        // "No data": a server on the player's own machine can't see where that is, and asks nobody.
        if (path == "/geoip") return Page(HttpStatusCode.OK, """{"geoplugin_countryCode":"ND"}""");
        var stored = path.Split('/') is [.., "user_data" or "test_user_data", _, _, _, _, var id, var name]
            ? _accounts.FindSave(id, name) : FindBundle(path);
        return stored is null ? Page(HttpStatusCode.NotFound, "") : Page(HttpStatusCode.OK, stored);
    }

    private JObject Answer(string command, string data, string signature)
    {
        try
        {
            var expected = Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(data + key)));
            if (signature != expected) throw new Refusal(Refusal.BadSign);
            return AnswerOnce(command, Json.Parse(data));
        }
        catch (Refusal refusal) { return new JObject { ["result"] = 2, ["errorCode"] = refusal.Code }; }
        catch (JsonException) { return new JObject { ["result"] = 2, ["errorCode"] = Refusal.BadParameters }; }
        catch (Exception exception)
        {
            world.Log.Error(exception, $"The server's {command}");
            return new JObject { ["result"] = 0, ["errorCode"] = Refusal.UnexpectedException };
        }
    }

    /// <summary>Whoever missed the answer asks again, and pays only once.</summary>
    private JObject AnswerOnce(string command, JObject parameters)
    {
        var key = (string?)parameters["call_key"] ?? "";
        if (_answers.TryGetValue(key, out var known)) return known;
        var reply = Run(command, parameters);
        reply["result"] = 1;
        reply["errorCode"] = Refusal.None;
        if (key == "") return reply;
        if (command == "User/Login")
        {
            _answers.Remove(_login);
            _login = key;
        }
        if (_answers.Count == MostAnswers) _answers.RemoveAt(0);
        return _answers[key] = reply;
    }

    private JObject Run(string command, JObject parameters)
    {
        if (command == "echo") return new JObject { ["message"] = parameters["voice"] }; // anybody may ask whether it lives
        var request = new Request(world, _accounts, _bundle.Result.Tables, parameters);
        request.Account = command switch
        {
            "User/Register" => _accounts.FindLinked(request.Optional("socialNetworkId") ?? "") ?? _accounts.New(request.Now),
            "User/Login" => _accounts.FindOrRenew(request.Text("id_user"), request.Now),
            _ => AccountOf(request.Text("session")),
        };
        Command run = command is "User/Register" or "User/Login" ? Enter
            : s_commands.GetValueOrDefault(command) ?? throw new Refusal(Refusal.NotImplemented);
        var reply = run(request);
        _accounts.Keep(request.Account);
        return reply;
    }

    /// <summary>A session is the player's id and a secret, so an old one can be told from a wrong one.</summary>
    private Account AccountOf(string session)
    {
        var id = session.Split('.')[0];
        if (!_sessions.TryGetValue(id, out var current)) throw new Refusal(Refusal.UnknownSession);
        if (session != current) throw new Refusal(Refusal.SessionReplaced);
        return _accounts.Find(id) ?? throw new Refusal(Refusal.UnknownPlayer);
    }

    /// <summary>Opens a session, which ends any other of the player, and sends everything that the client has to know.</summary>
    private JObject Enter(Request request)
    {
        var account = request.Account;
        account.LimitFirstSession(request.Now);
        Purse.Fill(request);
        Quests.AddGroups(request);
        Sales.Renew(request);
        Spins.LimitWaits(request);
        Variables.Set(request);
        var day = (request.Now + 3600 * request.Number("time_zone_diff")) / (24 * 3600);
        var isNewDay = account.BeginDay(day);
        if (isNewDay) Quests.AddPresent(request);
        Store.GiveMarbles(account, isNewDay);
        KitCommands.Begin(request, isNewDay);
        var session = _sessions[account.Id] = $"{account.Id}.{RandomNumberGenerator.GetHexString(32, lowercase: true)}";
        return new JObject
        {
            ["session"] = session,
            ["time_reference"] = request.Now,
            ["gameDataBundle"] = new JObject { ["bundleName"] = _bundle.Result.Name, ["crc"] = _bundle.Result.Crc },
            ["first_session_of_day"] = isNewDay,
            ["player"] = account.Player,
            ["dynamicData"] = account.Records,
            ["rankingData"] = Users.Rankings(request),
        };
    }
}
