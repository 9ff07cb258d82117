using Pax.Desktop;
using Pax.Engine;
using Pax.Gallery;
using Pax.Tests.Core;

if (KilledSaves.TryRun(args)) return 0;
return Launcher.Guard(args, () =>
{
    if (args is ["--check", var folder]) return Checker.Run(folder);
    if (args is ["--bench", ..]) return Bench.Run(args[1..]);
    if (args is ["--life", var home, var hours]) return Life.Leave(home, hours);
    var options = PlayOptions.Parse(args) with { IsComing = UiEntries.IsComing };
    var worldOptions = new WorldOptions { Language = options.Language ?? "EN" };
    if (options.Names is [var name] && Entries.All.TryGetValue(name, out var show)) return Launcher.Run(options, worldOptions, show);
    if (options.Names is [var kind, var thing] && SingleEntries.All.TryGetValue(kind, out var showOne))
        return Launcher.Run(options, worldOptions, showOne[thing]);
    if (options.Names is [var alone] && SingleEntries.All.TryGetValue(alone, out var one))
        throw new ArgumentException($"Which one? {alone} takes {one}.");
    foreach (var (known, names) in SingleEntries.All) Console.WriteLine($"{known} … {names}");
    foreach (var known in Entries.All.Keys.Order()) Console.WriteLine(known);
    return options.Names.Count == 0 ? 0 : throw new ArgumentException($"There is no {string.Join(' ', options.Names)}: see the list above.");
});
