using System.Diagnostics;
using System.Runtime.InteropServices;
using Pax.Engine;

namespace Pax.Tests.Core;

/// <summary>A program that saves until it is killed, and the one that kills it and looks what is left.</summary>
internal static class KilledSaves
{
    private const string Command = "--save-until-killed", File = "Save/Numbers";
    private const int Length = 50_000;

    /// <summary>What the program does that was started to be killed.</summary>
    public static bool TryRun(string[] args)
    {
        if (args is not [Command, var folder]) return false;
        using var world = new World(new WorldOptions { DataFolder = folder });
        for (var number = 1; ; number++)
        {
            var content = new int[Length];
            Array.Fill(content, number);
            if (world.Files.Write(File, MemoryMarshal.AsBytes(content.AsSpan()).ToArray()).Result) Console.WriteLine(number);
        }
    }

    /// <summary>How many of them lost a save that was finished.</summary>
    public static int CountLost(int kills) =>
        Enumerable.Range(0, kills).AsParallel().WithDegreeOfParallelism(Math.Min(kills, Environment.ProcessorCount)).Count(_ => LosesOne());

    private static bool LosesOne()
    {
        using var folder = new TestFolder();
        var program = typeof(KilledSaves).Assembly.Location;
        using var saving = Process.Start(new ProcessStartInfo("dotnet", ["exec", program, Command, folder.FullName])
        {
            RedirectStandardOutput = true,
            Environment = { ["DOTNET_EnableDiagnostics"] = "0" }, // whoever is killed leaves its pipes for debuggers behind
        })!;
        var finished = saving.StandardOutput.ReadLine();
        Thread.Sleep(Random.Shared.Next(30));
        saving.Kill();
        while (saving.StandardOutput.ReadLine() is { } number) finished = number;
        saving.WaitForExit();

        using var world = new World(new WorldOptions { DataFolder = folder.FullName });
        var numbers = world.Files.ReadWhole(File, bytes => MemoryMarshal.Cast<byte, int>(bytes).ToArray(), out _) ?? [];
        return numbers.Length != Length || numbers.Distinct().Count() != 1 || numbers[0] < int.Parse(finished!);
    }
}
