using System.Diagnostics;
using System.Numerics;
using Pax.Engine;
using Pax.LocalServer;
using Raylib_cs;
using Torvane;
using Torvane.Walk;

namespace Pax.Desktop;

/// <summary>Measures the budgets of the game, each beside the best that this machine could do. One method, one line.</summary>
internal static class Bench
{
    public static int Run()
    {
        Console.WriteLine($"{"",-48}{"measured",12}{"budget",12}{"at best",12}");
        var options = new PlayOptions { Picture = "", Software = true, IsSmooth = false };
        using var world = new World();
        using var window = new GameWindow(world, options);
        Start(world, window);
        Drawing(window);
        Walking();
        return 0;
    }

    private static void Start(World world, GameWindow window)
    {
        window.DrawNothing();
        var empty = SinceProcessStart();
        PaxGame.Start(world, key => new GameServer(world, key));
        var last = Stopwatch.GetTimestamp();
        do
        {
            var seconds = Stopwatch.GetElapsedTime(last).TotalSeconds;
            last = Stopwatch.GetTimestamp();
            world.Step((float)seconds);
            window.Draw();
        }
        while (world.Scenes.FindObject("SplashScreen") is not null);
        Show("from start to playing", SinceProcessStart(), 3000, empty, "ms", "an empty window");
    }

    private static void Drawing(GameWindow window)
    {
        Raylib.SetTargetFPS(0);
        var (measured, best) = PerSecond(window.Draw, window.DrawNothing);
        Show("pictures a second of the first scene", measured, 20, best, "", "an empty window");
    }

    private static void Walking()
    {
        using var crowd = new WalkingCrowd(UnitWalkSystem.MAX_SIMULATENOUS_PEOPLE);
        for (var i = 0; i < 5000; i++) crowd.Step();
        var positions = new Vector3[UnitWalkSystem.MAX_SIMULATENOUS_PEOPLE];
        var (measured, best) = PerSecond(() => crowd.Step(), () => { foreach (ref var position in positions.AsSpan()) position += Vector3.UnitX / 60; });
        Show("a frame with 2,500 people walking", 1e6 / measured, 2000, 1e6 / best, "µs", "a bare loop over their positions");
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) crowd.Step();
        Show("what it allocates", (GC.GetAllocatedBytesForCurrentThread() - bytes) / 100.0, 0, 0, "B", "nothing");
    }

    private static double SinceProcessStart() => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;

    /// <summary>The best of ten short runs each, taken in turns, since other programs use the machine too.</summary>
    private static (double Measured, double Best) PerSecond(Action action, Action limit)
    {
        var (measured, best) = (0.0, 0.0);
        for (var run = 0; run < 10; run++)
        {
            measured = Math.Max(measured, Count(action));
            best = Math.Max(best, Count(limit));
        }
        return (measured, best);

        static double Count(Action action)
        {
            var (start, count) = (Stopwatch.GetTimestamp(), 0);
            for (; Stopwatch.GetElapsedTime(start).TotalSeconds < 0.2; count++) action();
            return count / Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
    }

    private static void Show(string what, double measured, double budget, double best, string unit, string limit) =>
        Console.WriteLine($"{what,-48}{measured,9:0} {unit,-2}{budget,9:0} {unit,-2}{best,9:0} {unit,-2}  {limit}");
}
