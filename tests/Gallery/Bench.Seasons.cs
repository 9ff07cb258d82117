using Pax.Engine;
using Torvane.UI;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>While one runs, with prizes to claim.</summary>
    private static void Seasons()
    {
        using var world = new World();
        SeasonEntries.Screens["menu"](world);
        while (world.Scenes.FindObject("SpecialCaseMenu")?.Get<SpecialCaseMenu>() is not { IsVisible: true }) world.Step(Frame);
        world.Play(2);
        var game = ServicesOf(world);
        using var empty = new World();
        Frames("a frame with the season's menu open", () => world.Step(Frame), 1, "an empty world", () => empty.Step(Frame));
        Measure("the season's menu", game.Resolve<SpecialCaseMenuController>().ShowMenu);
        Measure("the season's offers", game.Resolve<SeasonOfferMenuController>().ShowMenu);

        void Measure(string what, Func<Sequence> open) => Frames($"to open and close {what}", () =>
        {
            using var _ = world.Loop.Enter();
            open().Complete();
            game.Resolve<PaxUISystem>().HideMenu(game.Resolve<PaxUISystem>().CurrentMenuInStack!).Complete();
        }, 16, "an empty world", () => empty.Step(Frame), mayAllocate: true);
    }
}
