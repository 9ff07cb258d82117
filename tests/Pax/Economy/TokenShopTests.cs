using Pax.Engine;
using Pax.Tests.Game;
using Torvane.UI;

namespace Pax.Tests.Economy;

public sealed class TokenShopTests
{
    [Theory]
    [InlineData(new[] { 0 }, "100, 150, 225, 337")]
    [InlineData(new[] { 0, 0 }, "0, 0, 0, 0")]
    [InlineData(new[] { 10, 20 }, "10, 20, 20, 20")]
    public void Prices_of_upgrades_that_cost_rosettes_come_from_a_list_or_from_a_formula(int[] forced, string prices)
    {
        var upgrade = new ReputationUpgradeController(new() { costBase = 100, costFactor = 0.5f, forcedCost = forced });
        Assert.Equal(prices, string.Join(", ", Enumerable.Range(0, 4).Select(upgrade.GetRosettesForNextLevel)));
    }

    [Fact]
    public void An_upgrade_that_costs_rosettes_also_requires_reputation_and_its_bonus_survives_a_restart()
    {
        var folder = Directory.CreateTempSubdirectory();
        using var before = new Practice(folder.FullName);
        var shop = before.Get<ReputationUpgradesService>();
        var tokens = before.Get<CurrencyService>().TokensController;
        var couriers = Find(before, "TOKEN_COURIERS");
        var tags = Find(before, "TOKEN_RARE_TAGS");
        tokens.AddAmount(24);
        before.Do(() => Assert.False(shop.TryLevelUp(couriers)));
        tokens.AddAmount(76);
        before.Do(() => Assert.False(shop.TryLevelUp(tags)));
        before.Get<StatisticsSystem>().AddFloat(PaxPrestigeService.BonusName, 36);
        before.Do(() => Assert.True(shop.TryLevelUp(couriers) && shop.TryLevelUp(tags)));
        Assert.Equal((35, 1), (tokens.GetAmount(), before.Get<StatisticsSystem>().GetInt("TOKEN_COURIERS")));

        // Buying the upgrades has saved the game: the test doesn't save it.
        before.World.Play(0.1);
        before.Dispose();
        using (var practice = new Practice(folder.FullName))
        {
            Assert.Equal((1, 0.05f, 35), (Find(practice, "TOKEN_COURIERS").Level,
                practice.Get<BonusesSystem>().GetBonus(eBonusType.DELIVERY_SPEED),
                practice.Get<CurrencyService>().TokensController.GetAmount()));
            var decks = practice.Get<DeckSystem>();
            var rare = Enumerable.Range(0, 200).Count(_ => decks.DrawCard(DeckSystem.RARE_TAGS) == "rare");
            var chance = practice.Get<Torvane.Globals.IGlobalsSystem>().GetFloat(Torvane.Globals.MiradorGlobalsConstants.RARE_TAG_BASE_CHANCE);
            Assert.Equal(2 * (int)Math.Round(100 * (chance + 0.02f)), rare);
        }
        folder.Delete(recursive: true);

        static ReputationUpgradeController Find(Practice practice, string id) =>
            practice.Get<ReputationUpgradesService>().ReputationUpgrades.First(upgrade => upgrade.row.id == id);
    }

    [Fact]
    public void A_double_click_buys_only_one_level_of_an_upgrade_that_costs_rosettes()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        var shop = practice.Get<ReputationUpgradesService>();
        var tokens = practice.Get<CurrencyService>().TokensController;
        tokens.AddAmount(1000);
        practice.Do(() => practice.Get<TokenShopMenuController>().ShowMenu());
        practice.World.Play(1);
        foreach (var (seconds, level) in new[] { (0.1, 1), (0.6, 1), (0.6, 2) })
        {
            practice.Game.Press("TokenShopBuyButton_0", seconds);
            Assert.Equal(level, shop.ReputationUpgrades.Max(upgrade => upgrade.Level));
        }
        Assert.False(TellsSources());
        practice.Do(() => tokens.SpendAmount(tokens.GetAmount()));
        practice.World.Play(0.1);
        Assert.True(TellsSources());

        bool TellsSources() => practice.World.Scenes.FindAll<Label>().Exists(label => label.Text == practice.World.Texts.Get("UI_TOKEN_SHOP_SOURCES"));
    }

    [Fact]
    public void A_new_upgrade_that_costs_rosettes_has_a_badge_once_the_player_can_pay_for_it_and_until_he_has_seen_it()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        Assert.Equal((false, 0), Marks());
        practice.Stars = 36;
        practice.Get<IReputationSystem>().Refresh();
        practice.World.Play(2);
        practice.CloseMenus();
        Assert.Equal((false, 0), Marks());
        practice.Do(() => practice.Get<CurrencyService>().TokensController.AddAmount(500));
        practice.World.Play(1);
        Assert.Equal((true, 3), Marks());
        Assert.Equal((false, 0), Marks());

        (bool OverCity, int InShop) Marks()
        {
            var isOverCity = practice.World.Scenes.FindObject("ReputationButton")!.GetBelow<Badge>() is not null;
            practice.Press("ReputationButton");
            var inShop = practice.World.Scenes.FindObject("TokenShopMenu")!.GetAllBelow<Badge>().Count();
            practice.CloseMenus();
            return (isOverCity, inShop);
        }
    }

    [Fact]
    public void The_menu_of_upgrades_that_cost_rosettes_shows_a_text_when_no_upgrade_is_for_sale()
    {
        using var practice = new Practice();
        foreach (var upgrade in practice.Get<ReputationUpgradesService>().ReputationUpgrades) upgrade.row.rank = 9;
        practice.Do(() => practice.Get<TokenShopMenuController>().ShowMenu());
        practice.World.Play(1);
        Assert.True(practice.World.Scenes.FindObject("TokenShopMenu")!.FindBelow("UI_TOKEN_SHOP_EMPTY")!.IsActive);
        Assert.Empty(practice.Problems);
    }
}
