using torvane.gacha;

// With a file of chests, the name of a gacha and a number it opens as many; without, it runs the cases.
if (args is [var file, var gacha, var times])
{
    var chests = new GachaController();
    chests.SetDefinition(File.ReadAllText(file));
    for (var i = 0; i < int.Parse(times); i++) Console.WriteLine(chests.Launch(gacha) ?? $"There is no gacha {gacha}.");
    return 0;
}

List<string> failures = [.. torvane.buildings.test.DoTests.main(), .. torvane.rooms.test.DoTests.main()];
Console.WriteLine(failures.Count == 0 ? "All passed." : $"{failures.Count} failed.");
return failures.Count == 0 ? 0 : 1;
