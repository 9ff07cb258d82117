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
        foreach (var fault in report.Faults) Console.WriteLine(fault);
        Console.WriteLine(report.Faults.Count == 0 ? "All content is in order." : $"{report.Faults.Count} faults in {folder}");
        return report.Faults.Count == 0 ? 0 : 1;
    }
}
