using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Online;
using Torvane.UI;

namespace Pax.Tests.Commerce;

public sealed class SalesTests
{
    /// <summary>Guides wait until the player has closed it, also when somebody else opened it anew meanwhile.</summary>
    [Fact]
    public void In_the_third_session_a_sale_greets_the_player_and_guides_come_after_it()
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

    /// <summary>It costs four.</summary>
    [Fact]
    public void A_sale_greets_at_each_start_as_long_as_the_player_has_the_marbles_for_it()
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
    public void Each_sale_has_a_button_with_its_time_left_as_long_as_it_runs()
    {
        using var practice = Start(("sale_boost", 100_000), ("sale_weekend", 70));
        practice.World.Play(1);
        Assert.Equal("1 d 3 h", TimeOn("SalesButton"));
        Assert.Matches("^1 min [0-9] s$", TimeOn("SalesButton_1"));
        practice.Press("SalesButton_1");
        Assert.Equal("Long weekend", practice.World.Scenes.FindAll<SalesMenu>()[0].Popup!.Title.Text);
        practice.World.Play(90); // It closes by itself: nobody can buy it any more.
        Assert.Equal((false, true, false),
            (practice.Game.Sees("SalesMenu"), practice.Game.Sees("SalesButton"), practice.Game.Sees("SalesButton_1")));
        Assert.Empty(practice.Problems);

        string TimeOn(string button) => practice.World.Scenes.FindObject(button)!.Get<HudButton>()!.TimeLeft.Replace('\u00A0', ' ');
    }

    /// <summary>Once the first buyable sale of a list is shown, all that were bought may come back.</summary>
    [Fact]
    public void A_bought_sale_comes_back_in_its_next_turn()
    {
        using var practice = Start(("sale_boost", 1000), ("sale_weekend", 1000));
        var sales = practice.Get<UISalesAdapter>();
        sales.OnInAppPurchased("sale_boost");
        Assert.Equal("sale_weekend", string.Join(' ', sales.ListSales().Select(sale => sale.id)));
        Assert.Equal("sale_boost sale_weekend", string.Join(' ', sales.ListSales().Select(sale => sale.id)));
        sales.OnInAppPurchased("sale_weekend");
        Assert.Equal("sale_boost sale_weekend", string.Join(' ', sales.ListSales().Select(sale => sale.id)));
    }

    /// <summary>The shop is written anew whenever something happens in the practice.</summary>
    [Fact]
    public void A_sale_that_was_bought_in_the_shop_stays_away_until_that_opens_again()
    {
        using var practice = Start(("sale_boost", 1000), ("sale_weekend", 1000));
        Open();
        Assert.Equal(2, CountCards());
        practice.Do(() => practice.Get<UISalesAdapter>().OnInAppPurchased("sale_boost"));
        for (var news = 0; news < 3; news++)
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
    public void A_sale_that_the_tables_dont_know_is_passed_over_and_told_once()
    {
        using var practice = Start(("sale_of_the_century", 1000), ("sale_boost", 1000));
        var sales = practice.Get<UISalesAdapter>();
        Assert.Equal("sale_boost", Assert.Single(sales.ListSales()).id);
        practice.Do(() => practice.Get<ShopMenuController>().Show(ShopMenu.eFocusTarget.SALES));
        practice.World.Play(2);
        Assert.Contains("sale_of_the_century", Assert.Single(practice.Problems));
    }

    /// <summary>Of the sample tables: no sale of the game has any.</summary>
    [Theory]
    [InlineData(true, "The whole family lends a paw")]
    [InlineData(false, "Aunt Penny", "Uncle Mattress")]
    public void A_sale_presents_its_helpers_together_or_each_by_name(bool areJoined, params string[] titles)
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

    /// <summary>In a later session, with these sales for so many seconds.</summary>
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
