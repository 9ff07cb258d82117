using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Core;
using Torvane.Pax.Commerce;
using Torvane.Pax.Economy;
using Torvane.Pax.Game;
using Torvane.Pax.GameUi;
using Torvane.Pax.Lawyers;
using Torvane.Pax.People;
using static Torvane.Pax.Commerce.ShopMenu.eFocusTarget;

namespace Pax.Tests.Commerce;

public sealed class ShopTests
{
    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    public void Each_counter_leads_to_its_shelf(int width, int height)
    {
        using var practice = new Practice(new PlayedGame(width: width, height: height).UntilPlaying());
        practice.CloseMenus();
        foreach (var (button, thing) in new[]
        {
            ("ShopButton", "ShopSalesTitle"), ("MoneyTab", "ShopFamilyTitle"), ("BuildersTab", "ShopBuildersTitle"),
            ("InvestigatorsTab", "ShopInvestigatorsTitle"), ("GemsTab", "ShopBuyButton_gems_5"),
        })
        {
            practice.Press(button);
            practice.World.Play(1);
            var (list, place) = (practice.World.Scenes.FindObject("ShopShelves")!.Area!, practice.World.Scenes.FindObject(thing)!.Area!);
            Assert.True(list.Rect.Contains(list.FromScreen(place.ToScreen(place.Rect.Center))), $"{button} doesn't lead to {thing}");
            if (button is "MoneyTab" or "GemsTab") continue; // From an open shop, too.
            practice.Press("ShopMenuClose");
            practice.World.Play(1);
        }
        Assert.False(practice.Game.Sees("ShopGachaContent"));
        Assert.Empty(practice.Problems);
    }

    /// <summary>Nothing can be bought yet: whoever asks for the shop from there gets his income first.</summary>
    [Theory]
    [InlineData("OfflineOfferButton")]
    [InlineData("GemsTab")]
    public void From_the_welcome_the_shop_opens_once_the_game_plays(string button)
    {
        using var practice = new Practice();
        practice.HireFor();
        practice.Save();
        practice.World.SleepFor(3600);
        practice.World.Step(0.02f);
        practice.Game.Until(() => practice.Game.Sees("SplashScreen")).Until(() => practice.Game.Sees("WelcomeMenu") && !practice.Game.Sees("SplashScreen"));
        practice.World.Play(1);
        var before = practice.Money.GetAmount();
        practice.Press(button);
        practice.Game.UntilPlaying();
        practice.World.Play(4);
        Assert.Equal((false, true), (practice.Game.Sees("WelcomeMenu"), practice.Game.Sees("ShopMenu")));
        Assert.True(practice.Money.GetAmount() > before);
        Assert.Empty(practice.Problems);
    }

    [Theory]
    [InlineData("", "starter_pack advanced_pack academic_pack master_pack")]
    [InlineData("AUNT_PENNY", "starter_pack academic_pack master_pack")]
    [InlineData("AUNT_PENNY TREE_HOUSE", "starter_pack academic_pack")]
    public void A_pack_is_offered_while_enough_of_its_helpers_would_be_new(string hired, string offered)
    {
        using var practice = new Practice();
        foreach (var helper in hired.Split(' ')) practice.Get<IManagerService>().HireManager(helper);
        var shop = practice.Get<UIShopAdapter>();
        Assert.Equal(offered, string.Join(' ',
            practice.Get<PaxGameStaticModel>().inApps.Keys.Where(id => id.EndsWith("_pack") && shop.IsInAppAvailable(id))));
        Assert.False(shop.IsInAppAvailable("no_ads"), "Nobody has seen an advertiser yet");
        practice.World.Preferences.Set("TOTAL_VIDEOS_WATCHED", 99);
        Assert.True(shop.IsInAppAvailable("no_ads"));
    }

    [Fact]
    public void Nobody_pays_for_a_team_that_couldnt_come()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Do(() => practice.Get<ShopMenuController>().Show(BUILDERS));
        practice.World.Play(1);
        Assert.Equal("True True True True", Prices());
        practice.Do(() =>
        {
            foreach (var who in new[] { "builder", InvestigationSystem.INVESTIGATORS }) practice.Get<UserModel>().resources[who].Value = 4;
        });
        practice.Get<ShopMenuController>().TryRefresh();
        practice.World.Play(0.1);
        Assert.Equal("False False False False", Prices());

        string Prices() => string.Join(' ', new[]
        {
            "ShopBuyButton_builder_team", "ShopGemsButton_builder_team", "ShopBuyButton_investigator_team", "ShopGemsButton_investigator_team",
        }.Select(practice.Game.Sees));
    }
}
