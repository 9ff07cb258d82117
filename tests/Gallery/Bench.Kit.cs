using System.Numerics;
using Pax.Engine;
using torvane.gameeditor;
using Torvane.Kit.Example;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>Measures the panel for developers, which must not slow the game down while it is hidden.</summary>
    private static void Overlay()
    {
        using var world = new World();
        world.App.IsDevelopment = true;
        UiEntries.Play(world);
        StepUntilSplashScreenCloses(world);
        world.Play(3);
        var game = ServicesOf(world);
        game.Resolve<PaxUISystem>().HideTopMostMenu();
        world.Play(1);
        game.Resolve<GameSystem>().Pause();
        PrintSpeed("a frame with the developers' panel hidden", () => world.Step(Frame), 1);
        world.Scenes.FindObject("GameEditor")!.Get<GameEditor>()!.isShown = true;
        PrintSpeed("a frame with the developers' panel open", () => world.Step(Frame), 1, mayAllocate: true);
    }

    private static void Levels()
    {
        using var world = new World();
        Entries.All["example-levels"](world);
        while (world.Scenes.FindObject(nameof(LevelMenu)) is null) world.Step(Frame);
        world.Play(2);
        var list = world.Scenes.FindObject("Levels")!.Get<ScrollView>()!;
        PrintSpeed("a frame while a list of 1,000 levels scrolls", () =>
        {
            var isAtEnd = list.Position.Y < 0.01f;
            list.Position = isAtEnd ? Vector2.UnitY : list.Position - new Vector2(0, 0.0005f);
            world.Step(Frame);
        }, 1);
    }
}
