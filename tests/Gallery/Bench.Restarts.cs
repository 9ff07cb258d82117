using Pax.Engine;
using Torvane.Core;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>The first one fills what is kept for all others.</summary>
    private static void Restarts()
    {
        using var world = new World();
        UiEntries.Play(world);
        Restart(world);
        var before = GC.GetTotalMemory(forceFullCollection: true);
        for (var i = 0; i < 10; i++) Restart(world);
        Show("memory that ten restarts leave behind", (GC.GetTotalMemory(forceFullCollection: true) - before) / 1000.0, 200, 0, "kB", "none");
    }

    private static void Restart(World world)
    {
        GameSystem? played = null;
        Play();
        world.Scenes.Find("Boot")!.Services!.Resolve<RestartManager>().Restart();
        while (played.Exists()) world.Step(Frame);
        Play();

        void Play()
        {
            while ((played = world.Scenes.FindObject("GameSystem")?.Get<GameSystem>()) is not { IsPlaying: true }) world.Step(Frame);
            world.Play(5, Frame);
        }
    }
}
