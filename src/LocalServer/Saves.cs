using Newtonsoft.Json.Linq;

namespace Pax.LocalServer;

/// <summary>Stores copies of players' saves, without reading their content.</summary>
internal static class Saves
{
    private const string Time = "data_save_time";

    /// <summary>Name that the client gives to the save of the player's game.</summary>
    private const string Game = "Save";

    /// <summary>When the account's save was made, as a Unix timestamp. 0 if there is none, 1 if the time isn't known.</summary>
    public static int TimeOf(Account account) => (int?)account.Player[Time] ?? 0;

    /// <summary>Stores a copy of a save, unless there is a newer one. Requests may arrive late.</summary>
    public static JObject Store(Request request)
    {
        var time = request.Number("data_time");
        if (time < TimeOf(request.Account)) return [];
        request.Accounts.KeepSave(request.Account.Id, request.Text("data_name"), request.Text("body"));
        request.Account.Player[Time] = time;
        return [];
    }

    /// <summary>
    /// If an account that was lost and created again still has its old save, notes that in the account. The save's time isn't known, so it counts as
    /// the oldest possible: the game loads it only if the player has no save on his computer.
    /// </summary>
    public static void MarkExistingSave(Accounts accounts, Account renewed)
    {
        if (accounts.FindSave(renewed.Id, Game) is not null) renewed.Player[Time] = 1;
    }

    public static JObject Load(Request request)
    {
        var body = request.Accounts.FindSave(request.Account.Id, request.Text("data_name"));
        return new JObject { ["body"] = body ?? throw new Refusal(Refusal.NothingStored) };
    }
}
