using Pax.Engine;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>Measures the shop with two sales, whose countdowns change once a second.</summary>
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
        PrintSpeed("a frame with the shop open", () => Step(Frame), 1);
        PrintSpeed("a frame with the shop open, in which no time passes", () => Step(0), 1, EmptyWorld, () => empty.Step(0));
        PrintSpeed("open and close the shop", () =>
        {
            screens.HideMenu(screens.CurrentMenuInStack!).Complete();
            shop.ShowMenu().Complete();
            Step(Frame);
        }, 16, mayAllocate: true);

        void Step(float seconds)
        {
            world.Step(seconds);
            screens.Tick(seconds);
        }
    }

    /// <summary>Measures Magda's menu while only her animation runs.</summary>
    private static void Merchant()
    {
        using var world = new World();
        ShopEntries.Screens["magda"](world);
        world.Play(10);
        var game = ServicesOf(world);
        var screens = game.Resolve<PaxUISystem>();
        var merchant = game.Resolve<TabbitMenuController>();
        game.Resolve<GameSystem>().Pause();
        PrintSpeed("a frame with Magda's menu open", Step, 1);
        PrintSpeed("open and close Magda's menu", () =>
        {
            merchant.HideMenu().Complete();
            merchant.ShowMenu().Complete();
            Step();
        }, 16, mayAllocate: true);

        void Step()
        {
            world.Step(Frame);
            screens.Tick(Frame);
        }
    }
}
