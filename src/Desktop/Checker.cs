using Pax.Engine;
using Torvane;

namespace Pax.Desktop;

/// <summary>Reads all content and lists what is wrong with it.</summary>
public static class Checker
{
    public static int Run(string folder)
    {
        if (!Directory.Exists(folder)) throw new ArgumentException($"There is no folder {folder}.");
        using var world = new World(new WorldOptions { ContentFolder = folder });
        PaxGame.Register(world);
        var report = new ContentReport(world);
        report.RunAll();
        var faults = report.Faults;
        foreach (var fault in faults) Console.WriteLine(fault);
        Console.WriteLine(faults.Count switch
        {
            0 => "All content is in order.",
            1 => $"1 fault in {folder}",
            var all => $"{all} faults in {folder}",
        });
        return faults.Count == 0 ? 0 : 1;
    }
}
