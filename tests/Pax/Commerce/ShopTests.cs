using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Core;
using Torvane.Online;
using Torvane.UI;
using static Torvane.Pax.Commerce.ShopMenu.eFocusTarget;

namespace Pax.Tests.Commerce;

public sealed class ShopTests
{
    /// <summary>The piggy bank is full, and a team is building, which must not change where the counters lead.</summary>
    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    public void A_click_on_a_currency_or_staff_counter_opens_the_shop_at_the_shelf_for_what_it_counts(int width, int height)
    {
        using var practice = new Practice(new PlayedGame(width: width, height: height).UntilPlaying());
        practice.CloseMenus();
        practice.Do(() =>
        {
            practice.Money.AddAmount(practice.Money.Capacity);
            Assert.True(practice.Get<UIZonesAdapter>().LevelUpZone(practice.Office()));
            practice.Money.AddAmount(practice.Money.Capacity);
        });
        foreach (var (button, thing) in new[]
        {
            ("ShopButton", "ShopSalesTitle"), ("MoneyTab", "ShopFamilyTitle"), ("BuildersTab", "ShopBuildersTitle"),
            ("InvestigatorsTab", "ShopInvestigatorsTitle"), ("GemsTab", "ShopBuyButton_gems_5"),
        })
        {
            practice.Press(button);
            practice.World.Play(1);
            var list = practice.World.Scenes.FindObject("ShopShelves")!.Area!;
            var place = practice.World.Scenes.FindObject(thing)!.Area!;
            Assert.True(list.Rect.Contains(list.FromScreen(place.ToScreen(place.Rect.Center))), $"{button} doesn't lead to {thing}");
            if (button is "MoneyTab" or "GemsTab") continue; // The next counter is pressed while the shop is open.
            practice.Press("ShopMenuClose");
            practice.World.Play(1);
        }
        Assert.True(practice.Game.Sees("ShopGachaContent"));
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void The_shop_scrolls_to_a_product_that_was_not_for_sale_when_the_shop_was_last_open()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Press("ShopButton");
        practice.Press("ShopMenuClose");
        practice.World.Preferences.Set("TOTAL_VIDEOS_WATCHED", 99);
        practice.Do(() => practice.Get<ShopMenuController>().Show(NO_ADS));
        practice.World.Play(1);
        Assert.Equal(TopOf("ShopShelves"), TopOf("ShopManagerWidget_NoAds"), 30f);

        float TopOf(string name) => practice.World.Scenes.FindObject(name)!.Area is { } area ? area.ToScreen(area.Rect.Max).Y : 0;
    }

    [Fact]
    public void A_larger_piggy_bank_bought_from_the_welcome_menu_also_holds_the_coins_earned_while_away()
    {
        using var folder = new TestFolder();
        var evening = new Practice(folder.FullName);
        evening.HireFor();
        evening.Money.AddAmount(evening.Money.Capacity);
        evening.Save();
        evening.Dispose();
        SavedAccount.SetMarbles(folder.FullName, 4);
        using var practice = new Practice(
            new PlayedGame(folder.FullName, startUtc: evening.World.Clock.UtcNow.AddHours(9)).UntilWelcome());
        practice.World.Play(1);
        var earned = practice.World.Scenes.FindAll<WelcomeMenu>()[0].IncomeAmount;
        var full = practice.Money.GetAmount();
        practice.Press("OfflineOfferButton");
        practice.World.Play(1);
        practice.Do(() => practice.Get<PurchasesService>().PurchaseInApp(new InAppData("uncle_mattress", "Test"), _ => { }));
        practice.World.Play(1);
        practice.Press("StoreConfirm");
        practice.Game.Until(() => practice.Get<IManagerService>().HasManager("UNCLE_MATTRESS"));
        practice.World.Play(4);
        practice.CloseMenus();
        practice.World.Play(4);
        Assert.True(practice.Money.Capacity > full);
        Assert.Equal(Math.Min(full + earned, practice.Money.Capacity), practice.Money.GetAmount(), 0.05 * earned);
        Assert.Empty(practice.Problems);
    }

    [Theory]
    [InlineData("", "starter_pack advanced_pack academic_pack master_pack")]
    [InlineData("AUNT_PENNY", "starter_pack academic_pack master_pack")]
    [InlineData("AUNT_PENNY TREE_HOUSE", "starter_pack academic_pack")]
    public void The_shop_offers_a_pack_only_if_enough_of_its_helpers_are_not_hired_yet(string hired, string offered)
    {
        using var practice = new Practice();
        foreach (var helper in hired.Split(' ')) practice.Get<IManagerService>().HireManager(helper);
        var shop = practice.Get<UIShopAdapter>();
        Assert.Equal(offered, string.Join(' ',
            practice.Get<PaxGameStaticModel>().inApps.Keys.Where(id => id.EndsWith("_pack") && shop.IsInAppAvailable(id))));
        Assert.False(shop.IsInAppAvailable("no_ads"), "The doorman is offered before the player has seen any films");
        practice.World.Preferences.Set("TOTAL_VIDEOS_WATCHED", 99);
        Assert.True(shop.IsInAppAvailable("no_ads"));
    }

    [Fact]
    public void A_shelf_in_the_shop_disappears_when_the_player_has_bought_everything_on_it()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Do(() =>
        {
            foreach (var helper in practice.Get<PaxGameStaticModel>().managers.Keys) practice.Get<IManagerService>().HireManager(helper);
        });
        practice.Press("ShopButton");
        practice.World.Play(1);
        Assert.True(practice.Game.Sees("ShopSalesTitle"));
        practice.Press("ShopBuyButton_starter_pack");
        practice.Press("StoreConfirm");
        practice.Game.Until(() => !practice.Game.Sees("LoadingPopup"));
        practice.World.Play(0.5);
        Assert.Equal((false, true), (practice.Game.Sees("ShopSalesTitle"), practice.Game.Sees("ShopCoinsTitle")));
    }

    [Fact]
    public void A_helper_in_the_shop_keeps_his_place_on_the_screen_when_he_is_hired_and_a_pack_above_him_disappears()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Do(() => practice.Get<ShopMenuController>().Show(FAMILY));
        practice.World.Play(1);
        var before = Top();
        Assert.True(HasPack());
        practice.Do(() => practice.Get<IManagerService>().HireManager("AUNT_PENNY"));
        practice.Get<PaxUISystem>().Refresh();
        practice.World.Play(0.1);
        Assert.False(HasPack());
        Assert.Equal(before, Top(), 1f);

        bool HasPack() => practice.World.Scenes.FindAll<ShopPackWidget>().Any(pack => pack.Name == "ShopPackWidget_advanced_pack");
        float Top() => practice.World.Scenes.FindObject("ShopManagerWidget_aunt_penny")!.Area is { } area ? area.ToScreen(area.Rect.Max).Y : 0;
    }

    /// <summary>In the last case the list is scrolled down, and packs above the shelf disappear.</summary>
    [Theory]
    [InlineData("ShopGemsButton_builder_team", 540, 960, 0)]
    [InlineData("ShopGemsButton_builder_team", 1280, 720, 0)]
    [InlineData("ShopBuyButton_aunt_penny", 540, 960, 450)]
    public void A_shop_shelf_keeps_its_place_on_the_screen_when_the_player_buys_from_it(string price, int width, int height, int scrolledBy)
    {
        using var folder = new TestFolder();
        using (var first = new Practice(folder.FullName)) first.Save();
        SavedAccount.SetGems(folder.FullName, 500);
        SavedAccount.SetMarbles(folder.FullName, 9);
        using var practice = new Practice(new PlayedGame(folder.FullName, width: width, height: height).UntilPlaying());
        practice.CloseMenus();
        practice.Do(() => practice.Get<ShopMenuController>().Show(scrolledBy > 0 ? FAMILY : BUILDERS));
        practice.World.Play(1);
        practice.World.Scenes.FindObject("ShopShelves")!.Get<ScrollView>()!.MoveBy(new(0, -scrolledBy));
        var shelf = practice.World.Scenes.FindObject(price)!.GetAbove<ShopTabBaseContent>()!.Object.Area!;
        var before = shelf.ToScreen(shelf.Rect.Max).Y;
        practice.Press(price);
        practice.World.Play(3);
        if (practice.Game.Sees("StoreConfirm")) practice.Press("StoreConfirm");
        practice.World.Play(4);
        Assert.Equal((false, true), (practice.Game.Sees(price), practice.Game.Sees("ShopMenu")));
        Assert.Equal(before, shelf.ToScreen(shelf.Rect.Max).Y, 1f);
    }

    [Fact]
    public void Teams_of_builders_and_detectives_are_not_for_sale_when_the_player_has_the_maximum()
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
        practice.Get<PaxUISystem>().Refresh();
        practice.World.Play(0.1);
        Assert.Equal("False False False False", Prices());

        string Prices() => string.Join(' ', new[]
        {
            "ShopBuyButton_builder_team", "ShopGemsButton_builder_team", "ShopBuyButton_investigator_team", "ShopGemsButton_investigator_team",
        }.Select(practice.Game.Sees));
    }

    /// <summary>One popup tells the player that he has bought nothing. If he presses two products at once, he buys only the first.</summary>
    [Fact]
    public void The_player_can_buy_gems_for_marbles_and_pays_nothing_if_he_cancels()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Press("GemsTab");
        practice.World.Play(1);
        var store = practice.Get<MarbleStore>();
        var marbles = store.Marbles;
        practice.Press("ShopBuyButton_gems_1");
        practice.Press("StoreReject");
        practice.World.Play(1);
        Assert.Equal("Nothing bought", practice.Get<GenericPopup>().Popup!.Title.Text);
        practice.Press("GenericPopupConfirm");
        practice.World.Play(1);
        Assert.Equal(("50", 50, marbles), (practice.Game.Text("GemsTab/Number"), practice.Get<CurrencyService>().Gems, store.Marbles));

        // With too few marbles there is no popup afterwards, since the store has told him already.
        practice.Press("ShopBuyButton_gems_3");
        practice.World.Play(1);
        practice.Press("StoreReject");
        practice.World.Play(1);
        Assert.False(practice.Game.Sees("GenericPopup"));

        foreach (var product in new[] { "gems_1", "gems_2" })
            practice.Do(() => practice.World.Scenes.FindObject($"ShopBuyButton_{product}")!.Get<ButtonBase>()!.onClick!());
        practice.World.Play(1);
        practice.Press("StoreConfirm");
        practice.Game.Until(() => !practice.Game.Sees("LoadingPopup"));
        Assert.Equal(("50", 150, marbles - 2), (practice.Game.Text("GemsTab/Number"), practice.Get<CurrencyService>().Gems, store.Marbles));
        practice.World.Play(4);
        Assert.Equal(("150", false), (practice.Game.Text("GemsTab/Number"), practice.Game.Sees("StoreConfirm")));
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void A_pack_gives_everything_that_it_lists_and_disappears_from_the_shop_for_good()
    {
        using var folder = new TestFolder();
        using (var first = new Practice(folder.FullName)) first.Save();
        SavedAccount.SetMarbles(folder.FullName, 8);
        using var practice = new Practice(folder.FullName);
        practice.CloseMenus();
        practice.Press("ShopButton");
        practice.World.Play(1);
        Assert.Contains("+500|1 team of builders|Aunt Penny|All fees +50%", string.Join('|', practice.World.Scenes
            .FindObject("ShopPackWidget_advanced_pack")!.GetAllBelow<Label>().Select(label => label.Text)));
        Buy(practice, "advanced_pack");
        AssertBought(practice);

        // The player can still buy one team and one detective for gems.
        foreach (var button in new[] { "ShopGemsButton_builder_team", "ShopGemsButton_investigator_team" })
        {
            practice.Do(() => practice.World.Scenes.FindObject(button)!.Get<ButtonBase>()!.onClick!());
            practice.World.Play(4);
            Assert.False(practice.Game.Sees(button));
        }
        Assert.Equal((50, 3, 2), (practice.Get<CurrencyService>().Gems, practice.Get<IBuildersService>().Builders.Count,
            practice.Get<InvestigationSystem>().Investigators));
        Assert.Empty(practice.Problems);

        using var next = practice.Restart(folder.FullName);
        next.CloseMenus();
        next.Press("BuildersTab");
        next.World.Play(1);
        AssertBought(next);
        Assert.Equal((true, false), (next.Game.Sees("ShopBuyButton_builder_team"), next.Game.Sees("ShopGemsButton_builder_team")));

        static void AssertBought(Practice practice)
        {
            practice.World.Play(3);
            Assert.True(practice.Get<IManagerService>().HasManager("AUNT_PENNY"));
            Assert.True(practice.Get<IBuildersService>().Builders.Count > 1);
            Assert.False(practice.Game.Sees("ShopPackWidget_advanced_pack"));
            Assert.True(practice.Game.Sees("ShopPackWidget_academic_pack"));
        }
    }

    [Fact]
    public void A_bought_sale_gives_its_skills_and_disappears_and_days_later_another_sale_is_offered()
    {
        using var folder = new TestFolder();
        using (var first = new Practice(folder.FullName)) first.Save();
        SavedAccount.SetMarbles(folder.FullName, 10); // Enough for the next sale, too, or it wouldn't be shown at the start.
        using var practice = new Practice(folder.FullName);
        practice.World.Preferences.Set("Pax_SessionCount", 9);
        practice.CloseMenus();
        var sale = practice.Get<UISalesAdapter>().FindSaleToOffer()!;
        var skills = practice.Get<UISalesAdapter>().GetSaleInfo(sale.id)!.prizes;
        practice.Press("SalesButton");
        practice.World.Play(1);
        practice.Press("ShopBuyButton_SalesMenu");
        practice.World.Play(1);
        practice.Press("StoreConfirm");
        practice.World.Play(4);
        Assert.All(skills, skill => Assert.Equal(5, practice.Get<ISkillsSystem>().Find(skill)!.Charges));
        Assert.Equal((false, false), (practice.Game.Sees("SalesMenu"), practice.Game.Sees("SalesButton")));

        practice.World.SleepFor(3 * 86400);
        practice.Game.Until(() => !practice.Game.IsPlaying).UntilPlaying().Until(() => practice.Game.Sees("SalesMenu"));
        Assert.NotEqual(sale.id, practice.Get<UISalesAdapter>().FindSaleToOffer()!.id);
        Assert.Empty(practice.Problems);
    }

    [Theory]
    [InlineData("gems_1", 150)]
    [InlineData("starter_pack", 250)]
    public void A_paid_product_that_the_server_could_not_grant_comes_with_the_next_click_without_another_payment(string product, int gems)
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Press("GemsTab");
        practice.World.Play(1);
        practice.Game.IsServerSlow = true;
        Buy(practice, product);
        practice.Game.WaitFor(() => practice.Game.IsAnswerOnItsWay);
        practice.IsServerCut = true;
        practice.Game.IsServerSlow = false;
        practice.Game.Until(() => practice.Game.Sees("GenericPopupConfirm")).World.Play(1);
        Assert.True(practice.Get<InAppSystem>().IsOwed(practice.Get<PaxGameStaticModel>().inApps[product]));
        practice.Press("GenericPopupConfirm");
        Assert.Equal(50, practice.Get<CurrencyService>().Gems);

        practice.IsServerCut = false;
        practice.Get<PaxUISystem>().Refresh();
        practice.Do(() => practice.World.Scenes.FindObject($"ShopBuyButton_{product}")!.Get<ButtonBase>()!.onClick!());
        practice.World.Play(4);
        Assert.Equal((gems, false), (practice.Get<CurrencyService>().Gems, practice.Game.Sees("StorePopup")));
    }

    /// <summary>Code 803 means that the server has granted the order before, and that its answer got lost.</summary>
    [Theory]
    [InlineData("gems_1", 803, "Already paid", false, "closed")]
    [InlineData("gems_1", 800, "Paid, and on its way", true, "granted")]
    [InlineData("sale_boost", 803, "Already paid", false, "closed")]
    [InlineData("advanced_pack", 803, null, false, "closed")]
    public void An_order_that_the_server_refuses_is_closed_only_if_it_has_been_granted_before(
        string product, int code, string? said, bool isOwed, string order)
    {
        using var folder = new TestFolder();
        using (var first = new Practice(folder.FullName)) first.Save();
        SavedAccount.SetMarbles(folder.FullName, 9);
        using var practice = new Practice(folder.FullName);
        practice.CloseMenus();
        practice.Game.ChangeAnswer = (command, answer) =>
        {
            if (command != "Buy/InApp") return;
            answer.RemoveAll();
            answer["result"] = 2;
            answer["errorCode"] = code;
        };
        var shop = practice.Get<UIShopAdapter>();
        var isBought = false;
        Press();
        practice.Press("StoreConfirm");
        practice.World.Play(3);
        Assert.Equal(said, practice.Game.Sees("GenericPopup") ? practice.Get<GenericPopup>().Popup!.Title.Text : null);
        if (said is not null) practice.Press("GenericPopupConfirm");
        practice.Game.WaitForAccount($"\"state\":\"{order}\"");
        var row = shop.GetInAppStaticModel(product)!;
        Assert.Equal((isOwed, said is null), (practice.Get<InAppSystem>().IsOwed(row), isBought));
        Assert.Equal(product == "sale_boost" ? 5 : 0, practice.Get<ISkillsSystem>().Find("ESPRESSO")!.Charges);
        Assert.Equal(said is null, shop.HasInAppManagers(row) && shop.HasBeenPurchasedNonConsumable(product));
        if (said is null) return;

        // The player pays again for another one, unless the first order is still open.
        Press();
        Assert.Equal(!isOwed, practice.Game.Sees("StorePopup"));

        void Press()
        {
            practice.Do(() => shop.PurchaseInApp(new InAppData(product, "Test"), _ => isBought = true));
            practice.World.Play(1);
        }
    }

    [Fact]
    public void A_purchase_fails_while_the_products_of_the_payment_store_are_not_loaded()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Get<INativeInAppSystem>().RequestInAppsData();
        var answers = new List<string>();
        practice.Do(() => practice.Get<PurchasesService>().PurchaseInApp(
            new InAppData("gems_1", "Test"), _ => answers.Add("bought"), () => answers.Add("failed"), () => answers.Add("cancelled")));
        practice.World.Play(2);
        Assert.Equal(("failed", false), (answers.TakeAll(), practice.Game.Sees("LoadingPopup")));
    }

    private static void Buy(Practice practice, string product)
    {
        practice.Do(() => practice.World.Scenes.FindObject($"ShopBuyButton_{product}")!.Get<ButtonBase>()!.onClick!());
        practice.World.Play(1);
        practice.Press("StoreConfirm");
    }
}
