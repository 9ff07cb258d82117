using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Online;
using Torvane.UI;

namespace Pax.Tests.Commerce;

public sealed class SalesTests
{
    /// <summary>The guide also waits if the sale's menu was opened a second time in the meantime.</summary>
    [Fact]
    public void The_menu_of_a_sale_first_opens_at_the_third_start_and_guides_wait_until_it_is_closed()
    {
        string[] done = [.. Enum.GetNames<eTutorial>().Except(["TOKENS"])];
        using var folder = new TestFolder();
        for (var session = 1; session < 3; session++)
        {
            using var early = new PlayedGame(folder.FullName, done: done).UntilPlaying();
            early.World.Play(4);
            Assert.Equal((false, false), (early.Sees("SalesMenu"), early.Sees("SalesButton")));
        }
        SavedAccount.SetMarbles(folder.FullName, 4);
        using var third = new Practice(new PlayedGame(folder.FullName, done: done).UntilPlaying());
        third.Game.Until(() => third.Game.Sees("SalesMenu"));
        third.World.Play(1);
        third.Get<CurrencyService>().TokensController.AddAmount(100);
        var sale = third.Get<UISalesAdapter>().FindSaleToOffer()!;
        third.Do(() => third.Get<SalesMenuController>().ShowMenu(sale));
        third.World.Play(3);
        Assert.False(third.Get<ITutorialsSystem>().IsAnyTutorialRunning);

        third.Press("SalesMenuClose");
        third.World.Play(2);
        Assert.False(third.Game.Sees("SalesMenu"));
        Assert.Equal("TOKENS", third.Get<ITutorialsSystem>().ActiveTutorial?.Id);
        Assert.Empty(third.Problems);
    }

    /// <summary>The sale costs four marbles.</summary>
    [Fact]
    public void The_menu_of_a_sale_opens_at_the_start_only_if_the_player_has_enough_marbles_for_the_sale()
    {
        using var folder = new TestFolder();
        for (var session = 1; session < 3; session++)
            using (new PlayedGame(folder.FullName).UntilPlaying()) { }
        foreach (var marbles in (int[])[4, 5, 3])
        {
            SavedAccount.SetMarbles(folder.FullName, marbles);
            using var game = new PlayedGame(folder.FullName).UntilPlaying();
            game.World.Play(4);
            Assert.Equal((marbles >= 4, true), (game.Sees("SalesMenu"), game.Sees("SalesButton") || game.Sees("SalesMenu")));
            if (game.Sees("SalesMenu")) game.Press("SalesMenuClose", thenSeconds: 1);
        }
    }

    [Fact]
    public void Each_sale_has_a_button_with_its_remaining_time_until_it_ends()
    {
        using var practice = Start(("sale_boost", 100_000), ("sale_weekend", 70));
        practice.World.Play(1);
        Assert.Equal("1 d 3 h", TimeOn("SalesButton"));
        Assert.Matches("^1 min [0-9] s$", TimeOn("SalesButton_1"));
        practice.Press("SalesButton_1");
        Assert.Equal("Long weekend", practice.World.Scenes.FindAll<SalesMenu>()[0].Popup!.Title.Text);
        practice.World.Play(90); // The menu closes when its sale ends.
        Assert.Equal((false, true, false),
            (practice.Game.Sees("SalesMenu"), practice.Game.Sees("SalesButton"), practice.Game.Sees("SalesButton_1")));
        Assert.Empty(practice.Problems);

        string TimeOn(string button) => practice.World.Scenes.FindObject(button)!.Get<HudButton>()!.TimeLeft.Replace('\u00A0', ' ');
    }

    [Fact]
    public void A_bought_sale_is_offered_again_after_another_sale_was_shown()
    {
        using var practice = Start(("sale_boost", 1000), ("sale_weekend", 1000));
        var sales = practice.Get<UISalesAdapter>();
        sales.MarkSaleAsBought("sale_boost");
        Assert.Equal("sale_weekend", string.Join(' ', sales.ListBuyableSalesAndForgetWhichWereBought().Select(sale => sale.id)));
        Assert.Equal("sale_boost sale_weekend", string.Join(' ', sales.ListBuyableSalesAndForgetWhichWereBought().Select(sale => sale.id)));
        sales.MarkSaleAsBought("sale_weekend");
        Assert.Equal("sale_boost sale_weekend", string.Join(' ', sales.ListBuyableSalesAndForgetWhichWereBought().Select(sale => sale.id)));
    }

    /// <summary>An open shop is refreshed whenever something happens in the practice. That must not bring the sale back.</summary>
    [Fact]
    public void A_sale_bought_in_the_shop_stays_hidden_until_the_shop_is_opened_again()
    {
        using var practice = Start(("sale_boost", 1000), ("sale_weekend", 1000));
        Open();
        Assert.Equal(2, CountCards());
        practice.Do(() => practice.Get<UISalesAdapter>().MarkSaleAsBought("sale_boost"));
        for (var refresh = 0; refresh < 3; refresh++)
        {
            practice.Do(practice.Get<PaxUISystem>().Refresh);
            practice.World.Play(0.1);
            Assert.Equal(1, CountCards());
        }
        practice.CloseMenus();
        Open();
        Assert.Equal(2, CountCards());

        int CountCards() => practice.World.Scenes.FindAll<ConsumablePackSaleWidget>().Count;

        void Open()
        {
            practice.Do(() => practice.Get<ShopMenuController>().Show(ShopMenu.eFocusTarget.SALES));
            practice.World.Play(2);
        }
    }

    [Fact]
    public void A_sale_that_is_not_in_the_tables_is_left_out_and_logged_once()
    {
        using var practice = Start(("sale_of_the_century", 1000), ("sale_boost", 1000));
        var sales = practice.Get<UISalesAdapter>();
        Assert.Equal("sale_boost", Assert.Single(sales.ListBuyableSalesAndForgetWhichWereBought()).id);
        practice.Do(() => practice.Get<ShopMenuController>().Show(ShopMenu.eFocusTarget.SALES));
        practice.World.Play(2);
        Assert.Contains("sale_of_the_century", Assert.Single(practice.Problems));
    }

    /// <summary>Uses the sample tables, since no sale of the game contains helpers.</summary>
    [Theory]
    [InlineData(true, "The whole family lends a paw")]
    [InlineData(false, "Aunt Penny", "Uncle Mattress")]
    public void A_sale_shows_its_helpers_under_one_title_or_each_under_his_own_name(bool areJoined, params string[] titles)
    {
        using var practice = Start(new PlayedGame(hasSampleTables: true), ("sale_family", 1000));
        practice.Get<PaxGameStaticModel>().GetSaleInfo("sale_family")!.joinManagers = areJoined;
        practice.World.Play(1);
        practice.Press("SalesButton");
        Assert.Equal(titles, practice.World.Scenes.FindObject("SalesMenu")!.GetAllBelow<ShopPackManagersDataWidget>()
            .Select(group => group.Object.GetBelow<Label>()!.Text));
        Assert.Empty(practice.Problems);
    }

    private static Practice Start(params (string Id, int Seconds)[] sales) => Start(new PlayedGame(), sales);

    /// <summary>
    /// Starts a game in which only these sales run, each for its number of seconds. The player has started the game often enough to see sales.
    /// </summary>
    private static Practice Start(PlayedGame game, params (string Id, int Seconds)[] sales)
    {
        var practice = new Practice(game.UntilPlaying());
        practice.CloseMenus();
        practice.World.Preferences.Set("Pax_SessionCount", 9);
        var account = practice.Get<PaxGameDynamicModel>();
        var now = practice.Get<ServerTimeController>().GetServerTimestamp();
        foreach (var sale in account.Sales.ToList()) account.RemoveSale(sale);
        foreach (var (id, seconds) in sales)
            account.SetSale(id, new PaxSaleDynamicModel { id = id, in_app = id, start_time = now, end_time = now + seconds });
        practice.Get<PaxUISystem>().MainMenu.Refresh();
        return practice;
    }
}
