using System.Text.Json;
using torvane.gacha;

// Without arguments, runs the examples. With a file of chests, the name of a gacha and a number, draws so many chests from it.
if (args is [var file, var gacha, var times])
{
    if (!File.Exists(file)) return Refuse($"There is no file {file}.");
    if (!int.TryParse(times, out var count)) return Refuse($"{times} is no whole number.");
    var chests = new GachaController();
    try { chests.SetDefinition(File.ReadAllText(file)); }
    catch (JsonException exception) { return Refuse($"{file} isn't written as chests are: {exception.Message}"); }
    for (var i = 0; i < count; i++)
    {
        if (chests.Launch(gacha) is not { } prize) return Refuse($"There is no gacha {gacha} in {file}.");
        Console.WriteLine(prize);
    }
    return 0;
}
if (args.Length > 0) return Refuse("It takes a file of chests, the name of a gacha and a number, or nothing at all.");

List<string> failures = [.. torvane.buildings.test.DoTests.main(), .. torvane.rooms.test.DoTests.main()];
Console.WriteLine(failures.Count == 0 ? "All passed." : $"{failures.Count} failed.");
return failures.Count == 0 ? 0 : 1;

static int Refuse(string why)
{
    Console.Error.WriteLine(why);
    return 2;
}
