/*
 * Plays the game and opens the video multiplier menu twice: first to press its offer button
 * through to the shop, then, after hiring AUNT_PENNY, to check that the button is gone.
 */
using Pax.Tests.Game.Start;

namespace Pax.Tests.Economy;

public sealed class OfferTests
{
    [Fact]
    public void The_offer_to_hire_Aunt_Penny_leads_to_the_shop_and_is_no_longer_shown_after_she_was_hired()
    {
        using var game = new PlayedGame().UntilPlaying();
        var services = game.World.Scenes.Find("Game")!.Services!;
        services.Resolve<VideoMultiplierMenuController>().ShowMenu();
        game.World.Play(1);
        game.Press("OfflineOfferButton", thenSeconds: 1);
        Assert.Equal((false, true), (game.Sees("VideoMultiplierMenu"), game.Sees("ShopMenu")));
        game.Press("ShopMenuClose", thenSeconds: 1);

        services.Resolve<IManagerService>().HireManager("AUNT_PENNY");
        // The menu is shown anew after hiring, because pressing the offer had closed it.
        services.Resolve<VideoMultiplierMenuController>().ShowMenu();
        game.World.Play(1);
        Assert.False(game.Sees("OfflineOfferButton"));
        Assert.Empty(game.Problems);
    }
}
