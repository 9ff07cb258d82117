using Pax.Desktop;
using Pax.Engine;
using Pax.Gallery;
using Pax.Tests.Core;

if (KilledSaves.TryRun(args)) return 0;
return Launcher.Guard(args, () =>
{
    if (args is ["--check", var folder]) return Checker.Run(folder);
    if (args is ["--bench", ..]) return Bench.Run(args[1..]);
    if (args is ["--life", var home, var hours]) return Life.Simulate(home, hours);
    if (args is ["--life", ..]) throw new ArgumentException("--life needs a folder and a number of hours: --life FOLDER 40.");
    var options = PlayOptions.Parse(args) with { IsLoading = UiEntries.IsLoading };
    var worldOptions = new WorldOptions { Language = options.Language ?? "EN" };
    switch (options.Names)
    {
        case []:
            PrintEntries();
            return 0;
        case [var name] when Entries.All.TryGetValue(name, out var show):
            return Launcher.Run(options, worldOptions, show);
        case [var group, var name] when SingleEntries.All.TryGetValue(group, out var entries):
            return Launcher.Run(options, worldOptions, entries[name]);
        case [var group] when SingleEntries.All.TryGetValue(group, out var entries):
            throw new ArgumentException($"{group} needs a second word: {entries}.");
        default:
            PrintEntries();
            throw new ArgumentException($"The gallery has no entry \"{string.Join(' ', options.Names)}\". Use one of the list above.");
    }
});

static void PrintEntries()
{
    Console.WriteLine("Entries with a second word:");
    foreach (var (group, entries) in SingleEntries.All) Console.WriteLine($"  {group} … {entries}");
    Console.WriteLine("Entries with one word:");
    foreach (var name in Entries.All.Keys.Order()) Console.WriteLine($"  {name}");
}
