using Pax.Engine;
using Pax.Tests.Game;
using static Torvane.Pax.Commerce.ShopMenu.eFocusTarget;

namespace Pax.Gallery;

/// <summary>Entries for menus in a practice that has everything, so that they have nothing more to offer, such as `complete shop`.</summary>
public static class CompleteEntries
{
    public static readonly Dictionary<string, Action<World>> Screens = new()
    {
        ["rooms"] = Show(game => game.Resolve<PaxUISystem>().Open("BuildingsButton")),
        ["room"] = Show(game => game.Resolve<IZoneMenus>().Open((PaxZoneController)game.Resolve<IZonesSystem>().Find("LODGING")!)),
        ["shop"] = Show(game => game.Resolve<ShopMenuController>().Show(BUILDERS)),
        ["skills"] = Show(game => game.Resolve<MiradorSkillMenuController>().ShowMenu()),
        ["goals"] = Show(game =>
        {
            game.Resolve<PaxQuestSystem>().ActiveQuestGroup!.Quests.Clear();
            game.Resolve<QuestsMenuController>().ShowMenu();
        }),
        ["home"] = Show(game =>
        {
            PetEntries.Fill(game, guests: 12, isFullest: true);
            game.Resolve<AdoptionScorePopupController>().Show(
                game.Resolve<ShelterService>().ShelterPets[0], game.Resolve<AdoptionSystem>().Families[0]);
        }),
    };

    private static Action<World> Show(Action<Services> open) => UiEntries.PlayThen(async game =>
    {
        var world = game.Resolve<World>();
        var screens = game.Resolve<PaxUISystem>();
        new RunningPractice(world).CompleteAll();
        await world.Loop.Seconds(1);
        await screens.CloseMenus(static _ => true);
        open(game);
    });
}
