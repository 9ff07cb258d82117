using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Copies of the game's saves, kept as they come.</summary>
internal static class Saves
{
    private const string Time = "data_save_time";

    /// <summary>Under this name the game stores its state.</summary>
    private const string Game = "Save";

    public static int TimeOf(Account account) => (int?)account.Player[Time] ?? 0;

    /// <summary>One that was held up on its way must not take the place of a newer one.</summary>
    public static JObject Store(Request request)
    {
        var time = request.Number("data_time");
        if (time < TimeOf(request.Account)) return [];
        request.Accounts.KeepSave(request.Account.Id, request.Text("data_name"), request.Text("body"));
        request.Account.Player[Time] = time;
        return [];
    }

    /// <summary>An account that was lost leaves its save behind. Nobody knows how old that is, so it serves who has none.</summary>
    public static void FindAgain(Accounts accounts, Account renewed)
    {
        if (accounts.FindSave(renewed.Id, Game) is not null) renewed.Player[Time] = 1;
    }

    public static JObject Load(Request request)
    {
        var body = request.Accounts.FindSave(request.Account.Id, request.Text("data_name"));
        return new JObject { ["body"] = body ?? throw new Refusal(Refusal.NothingStored) };
    }
}
