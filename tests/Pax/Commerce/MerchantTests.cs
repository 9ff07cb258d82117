using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Core;
using Torvane.Pax.Commerce;
using Torvane.Pax.Game;
using Torvane.UI;

namespace Pax.Tests.Commerce;

public sealed class MerchantTests
{
    private const int Day = 86400;

    [Fact]
    public void Magda_comes_on_the_third_day_with_six_offers_and_every_day_with_others()
    {
        using var practice = new Practice();
        Assert.Equal((false, false), (practice.Game.Sees("MerchantButton"), IsStallBuilt(practice)));

        ComeBackAfter(practice, days: 1);
        Assert.Equal((false, false), (practice.Game.Sees("MerchantButton"), IsStallBuilt(practice)));

        ComeBackAfter(practice, days: 1);
        Assert.Equal((true, "6", true), (practice.Game.Sees("MerchantButton"), BadgeOf(practice), IsStallBuilt(practice)));
        practice.Press("MerchantButton");
        practice.World.Play(1);
        var offers = practice.World.Scenes.FindObject("TabbitMenu")!.GetAllBelow<TabbitWidget>().Select(widget => widget.Offer).ToList();
        Assert.Equal(6, offers.Select(offer => offer.OfferId).Distinct().Count());

        // Midnight comes while she is looked at.
        practice.Get<UserModel>().first_session -= Day;
        practice.World.Play(1);
        var next = practice.World.Scenes.FindObject("TabbitMenu")!.GetAllBelow<TabbitWidget>().Select(widget => widget.Offer).ToList();
        Assert.Empty(next.Intersect(offers));
        Assert.All(next, offer => Assert.True(practice.Get<TabbitService>().CanPurchaseOffer(offer.OfferId)));
        practice.Press("TabbitMenuClose");
        practice.World.Play(1);
        Assert.Equal("", BadgeOf(practice));
        Assert.Empty(practice.Problems);
    }

    [Theory]
    [InlineData("gems", 300, 0.25f, "400")]
    [InlineData("gems", 300, 0, "")]
    [InlineData("realmoney", 0, 0, "")]
    public void A_discount_tells_what_it_cost_before(string currency, double price, float discount, string before)
    {
        using var practice = new Practice();
        var offer = new GameTabbitOffer { Resource = currency, Price = price, Discount = discount };
        Assert.Equal(before, practice.Get<TabbitUIAdapter>().GetOldPrice(offer));
    }

    private static bool IsStallBuilt(Practice practice) => practice.Get<IZonesSystem>().Find("TABBIT")!.IsBuilt;

    private static string BadgeOf(Practice practice) =>
        practice.World.Scenes.FindObject("MerchantButton")!.GetBelow<Badge>(inactive: true)!.Text;

    private static void ComeBackAfter(Practice practice, int days)
    {
        practice.Save();
        practice.World.SleepFor(days * Day);
        practice.World.Step(0.02f);
        practice.Game.Until(() => practice.Game.Sees("SplashScreen")).UntilPlaying();
        practice.World.Play(2);
        practice.CloseMenus();
    }
}
