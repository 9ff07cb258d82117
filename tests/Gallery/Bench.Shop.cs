using Pax.Engine;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>All shelves with two sales on them. Their time left is written once a second.</summary>
    private static void Shop()
    {
        using var world = new World();
        ShopEntries.Screens["SALES"](world);
        world.Play(8);
        var game = ServicesOf(world);
        var screens = game.Resolve<PaxUISystem>();
        var shop = game.Resolve<ShopMenuController>();
        game.Resolve<GameSystem>().Pause();
        using var empty = new World();
        Frames("a frame with the shop open", () => Step(Frame), 1, "an empty world", () => empty.Step(Frame));
        Frames("  while no second passes", () => Step(0), 1, "an empty world", () => empty.Step(0));
        Frames("to open and close the shop", () =>
        {
            screens.HideMenu(screens.CurrentMenuInStack!).Complete();
            shop.ShowMenu().Complete();
            Step(Frame);
        }, 16, "an empty world", () => empty.Step(Frame), mayAllocate: true);

        void Step(float seconds)
        {
            world.Step(seconds);
            screens.Tick(seconds);
        }
    }

    /// <summary>She moves all the while, which the window draws; nothing else changes.</summary>
    private static void Merchant()
    {
        using var world = new World();
        ShopEntries.Screens["magda"](world);
        world.Play(10);
        var game = ServicesOf(world);
        var screens = game.Resolve<PaxUISystem>();
        var merchant = game.Resolve<TabbitMenuController>();
        game.Resolve<GameSystem>().Pause();
        using var empty = new World();
        Frames("a frame with Magda's menu open", Step, 1, "an empty world", () => empty.Step(Frame));
        Frames("to open and close Magda's menu", () =>
        {
            merchant.HideMenu().Complete();
            merchant.ShowMenu().Complete();
            Step();
        }, 16, "an empty world", () => empty.Step(Frame), mayAllocate: true);

        void Step()
        {
            world.Step(Frame);
            screens.Tick(Frame);
        }
    }
}
