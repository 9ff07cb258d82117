using Pax.Engine;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>Measures the menus of a running season, with prizes to claim.</summary>
    private static void Seasons()
    {
        using var world = new World();
        SeasonEntries.Screens["menu"](world);
        while (world.Scenes.FindObject("SpecialCaseMenu")?.Get<SpecialCaseMenu>() is not { IsVisible: true }) world.Step(Frame);
        world.Play(2);
        var game = ServicesOf(world);
        PrintSpeed("a frame with the season's menu open", () => world.Step(Frame), 1);
        PrintOpenAndClose("the season's menu", game.Resolve<SpecialCaseMenuController>().ShowMenu);
        PrintOpenAndClose("the season's offers", game.Resolve<SeasonOfferMenuController>().ShowMenu);

        void PrintOpenAndClose(string menu, Func<Sequence> open) => PrintSpeed($"open and close {menu}", () =>
        {
            using var _ = world.Loop.Enter();
            open().Complete();
            game.Resolve<PaxUISystem>().HideMenu(game.Resolve<PaxUISystem>().CurrentMenuInStack!).Complete();
        }, 16, mayAllocate: true);
    }
}
