using Pax.Engine;
using torvane.gameeditor;
using Torvane.Kit.Example;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>Who develops the game plays it just as fast, as long as the panel is hidden.</summary>
    private static void Overlay()
    {
        using var world = new World();
        world.App.IsDevelopment = true;
        UiEntries.Play(world);
        while (world.Scenes.FindObject("SplashScreen") is not null) world.Step(Frame);
        world.Play(3);
        var game = world.Scenes.Find("Game")!.Services!;
        game.Resolve<PaxUISystem>().HideTopMostMenu();
        world.Play(1);
        game.Resolve<GameSystem>().Pause();
        using var empty = new World();
        Frames("a frame with the developers' panel hidden", () => world.Step(Frame), 1, "an empty world", () => empty.Step(Frame));
        world.Scenes.FindObject("GameEditor")!.Get<GameEditor>()!.isShown = true;
        Frames("  while it is shown", () => world.Step(Frame), 1, "an empty world", () => empty.Step(Frame), mayAllocate: true);
    }

    private static void Levels()
    {
        using var world = new World();
        Entries.All["example-levels"](world);
        while (world.Scenes.FindObject(nameof(LevelMenu)) is null) world.Step(Frame);
        world.Play(2);
        var list = world.Scenes.FindObject("Levels")!.Get<ScrollView>()!;
        using var empty = new World();
        Frames("a frame while 1,000 levels scroll", () =>
        {
            list.Position = list.Position.Y < 0.01f ? System.Numerics.Vector2.UnitY : list.Position - new System.Numerics.Vector2(0, 0.0005f);
            world.Step(Frame);
        }, 1, "an empty world", () => empty.Step(Frame));
    }
}
