using System.Diagnostics;
using System.Runtime.InteropServices;
using Pax.Engine;

namespace Pax.Tests.Core;

/// <summary>Starts a program that saves again and again, kills it at a random moment, and checks which save is left on the disk.</summary>
internal static class KilledSaves
{
    private const string Command = "--save-until-killed", File = "Save/Numbers";
    private const int Length = 50_000;

    /// <summary>
    /// Saves rising numbers for ever, and prints each one that is on the disk. Returns false at once if the arguments don't ask for this.
    /// </summary>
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

    /// <summary>Kills the program this many times. Returns how often a finished save was lost or damaged.</summary>
    public static int CountLost(int kills) =>
        Enumerable.Range(0, kills).AsParallel().WithDegreeOfParallelism(Math.Min(kills, Environment.ProcessorCount))
            .Count(_ => IsSaveLostByKill());

    private static bool IsSaveLostByKill()
    {
        using var folder = new TestFolder();
        var program = typeof(KilledSaves).Assembly.Location;
        using var saving = Process.Start(new ProcessStartInfo("dotnet", ["exec", program, Command, folder.FullName])
        {
            RedirectStandardOutput = true,
            Environment = { ["DOTNET_EnableDiagnostics"] = "0" }, // otherwise a killed program leaves its debugger pipes in the temp folder
        })!;
        var lastFinished = saving.StandardOutput.ReadLine();
        Thread.Sleep(Random.Shared.Next(30));
        saving.Kill();
        while (saving.StandardOutput.ReadLine() is { } number) lastFinished = number;
        saving.WaitForExit();

        using var world = new World(new WorldOptions { DataFolder = folder.FullName });
        var numbers = world.Files.ReadOrUseBackup(File, bytes => MemoryMarshal.Cast<byte, int>(bytes).ToArray(), out _) ?? [];
        var isDamaged = numbers.Length != Length || numbers.Distinct().Count() != 1;
        return isDamaged || numbers[0] < int.Parse(lastFinished!);
    }
}
