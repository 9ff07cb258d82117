using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Pax.Economy;
using Torvane.Pax.People;

namespace Pax.Tests.Economy;

public sealed class OfferTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_helper_is_offered_while_he_is_missing_and_the_shop_has_offers(bool hasShop)
    {
        var shop = new OpenShop(hasShop ? ["SalesButton"] : []);
        using var game = new PlayedGame(more: shop).UntilPlaying();
        var services = game.World.Scenes.Find("Game")!.Services!;
        services.Resolve<VideoMultiplierMenuController>().ShowMenu();
        game.World.Play(1);
        Assert.Equal(hasShop, game.Sees("OfflineOfferButton"));
        if (hasShop)
        {
            game.Press("OfflineOfferButton", thenSeconds: 1);
            Assert.Equal((false, "SalesButton"), (game.Sees("VideoMultiplierMenu"), Assert.Single(shop.Visits)));

            services.Resolve<VideoMultiplierMenuController>().ShowMenu();
            game.World.Play(1);
            services.Resolve<IManagerService>().HireManager("AUNT_PENNY");
            Assert.False(game.Sees("OfflineOfferButton"));

            services.Resolve<WelcomeMenuController>().Show(new AwaySimulationResult(3600, 100), () => { });
            game.World.Play(1);
            Assert.Equal("Uncle Mattress", game.Text("OfflineOfferWidget/Item/Column/Name"));
        }
        Assert.Empty(game.Problems);
    }
}
