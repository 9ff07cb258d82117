using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pax.Tests.Game.Start;

/// <summary>The server's file about the player who plays in a folder. Tests can change it between two games.</summary>
internal static class SavedAccount
{
    public static string Read(string folder) => File.ReadAllText(FileIn(folder));

    public static void Change(string folder, Action<JObject> change)
    {
        var account = JObject.Parse(Read(folder));
        change(account);
        File.WriteAllText(FileIn(folder), account.ToString(Formatting.None));
    }

    public static void SetGems(string folder, int gems) => Change(folder, account => account["player"]!["resources"]!["gems"] = gems);
    public static void SetMarbles(string folder, int marbles) => Change(folder, account => account["marbles"] = marbles);

    public static string FileIn(string folder) => Directory.GetFiles(Path.Combine(folder, "server"), "*.json").Single();
}
