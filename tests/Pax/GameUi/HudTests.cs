using System.Numerics;
using Autofac;
using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Core;
using Torvane.Frameworks.Achievements.Model;
using Torvane.UI;

namespace Pax.Tests.GameUi;

public sealed class HudTests
{
    [Theory]
    [InlineData("", "", "")]
    [InlineData("ASSIGN_VETERINARY", "", "SettingsButton SignInButton")]
    [InlineData("ASSIGN_VETERINARY", "RESCUE", "SettingsButton SignInButton PetsButton ActiveRescueButton MoreButton")]
    [InlineData("ASSIGN_VETERINARY RESCUE", "", "SettingsButton SignInButton PetsButton ActiveRescueButton MoreButton VipButton")]
    public void Buttons_over_the_city_appear_during_or_after_certain_guides(string done, string running, string expected)
    {
        var progress = new TutorialProgressService(new DoneGuides(done.Split(' ')));
        var rules = new UIButtonVisibilityService(progress, new RunningGuide(running));
        string[] all =
        [
            "SettingsButton", "SignInButton", "PetsButton", "ActiveRescueButton", "MoreButton", "VipButton", "ShopButton",
            "QuestsButton", "SalesButton", "MultiplierButton", "NoAdsButton",
        ];

        Assert.Equal(expected, string.Join(' ', all.Where(rules.IsEnabled)));
        Assert.Equal(done != "", rules.IsHeaderEnabled);
        Assert.Equal((true, true), (rules.IsEnabled("LawyersButton"), rules.IsEnabled("SkillsButton")));

        progress.Complete("ADOPTION");
        Assert.All(all[6..], button => Assert.True(rules.IsEnabled(button)));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("INTRO,ASSIGN_VETERINARY,UPGRADE_OFFICE", true)]
    public void The_currency_counters_appear_after_the_first_guides(string done, bool areThere)
    {
        using var game = new PlayedGame(done: done.Split(',')).UntilPlaying();
        game.Until(() => game.Sees("LawyersButton"));
        game.World.Play(0.5);
        Assert.Equal((areThere, areThere), (game.Sees("MoneyTab"), game.Sees("SettingsButton")));
    }

    [Fact]
    public void Currency_counters_and_signs_of_active_skills_keep_clicks_from_the_city_behind_them()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        var skills = practice.Get<ISkillsSystem>();
        skills.Find("ESPRESSO")!.Add(1);
        practice.Do(() => skills.TryActivate(skills.Find("ESPRESSO")!));
        practice.World.Play(0.5);
        foreach (var sign in new[] { "MoneyTab", "TokensTab", "PrestigeTab", "ActiveSkill_0" })
        {
            var area = practice.World.Scenes.FindObject(sign)!.Area!;
            Assert.True(practice.World.Pointer.IsCovered(area.ToScreen(area.Rect.Center)), sign);
        }
    }

    /// <summary>The title of a menu reaches over its edge, too, and keeps clicks from the room behind it.</summary>
    [Theory]
    [InlineData(540, 960, "EN")]
    [InlineData(1280, 800, "ES")]
    public void A_click_on_a_name_or_badge_that_reaches_over_the_edge_of_its_button_presses_the_button(int width, int height, string language)
    {
        using var practice = new Practice(new PlayedGame(width: width, height: height).UntilPlaying());
        practice.World.Texts.Switch(language);
        practice.CloseMenus();
        foreach (var (button, part, place, menu) in new[]
        {
            ("QuestsButton", "UI_HUD_GOALS", new Vector2(0.5f, 0.2f), "QuestsMenu"),
            ("SkillsButton", "UI_HUD_SKILLS", new(0.5f, 0.2f), "MiradorSkillMenu"),
            ("QuestsButton", "Badge", new(0.7f, 0.7f), "QuestsMenu"),
            ("ReputationButton", "ReputationStars", new(0.5f, 0.2f), "TokenShopMenu"),
            ("BuildingsButton", "Raised", new(0.5f, 0.97f), "NewBuildingsMenu"),
        })
        {
            var seen = practice.World.Scenes.FindObject(button)!.FindBelow(part)!;
            seen.ActiveSelf = true;
            Press(seen.Area!, place);
            Assert.True(practice.Game.Sees(menu), $"{part} of {button}");
            practice.CloseMenus();
        }

        practice.Do(() => practice.Get<IZoneMenus>().Open(practice.Room<PaxZoneController>("RECEPTION")));
        practice.World.Play(2);
        var folder = practice.Get<PaxUISystem>().CurrentMenuInStack!;
        Press(folder.Popup!.Tab.Object.Area!, new(0.5f, 0.7f));
        Assert.Same(folder, practice.Get<PaxUISystem>().CurrentMenuInStack);
        Assert.True(practice.World.Pointer.IsTapCovered);

        void Press(Area area, Vector2 place) => practice.Game.Tap(area.ToScreen(area.Rect.Min + area.Rect.Size * place), thenSeconds: 1);
    }

    [Fact]
    public void The_next_guide_starts_only_after_the_player_has_been_without_a_menu_for_a_moment()
    {
        using var game = new PlayedGame(done: PlayedGame.AllGuidesExcept("TOKENS")).UntilPlaying();
        game.World.Play(3);
        var services = game.World.Scenes.Find("Game")!.Services!;
        var guides = services.Resolve<ITutorialsSystem>();
        var screens = services.Resolve<PaxUISystem>();
        services.Resolve<CurrencyService>().TokensController.AddAmount(100);
        for (var menu = 0; menu < 2; menu++)
        {
            screens.HideTopMostMenu();
            game.World.Play(0.7);
            game.Press("BuildingsButton", thenSeconds: 1);
            Assert.False(guides.IsAnyTutorialRunning);
        }
        screens.HideTopMostMenu();
        game.World.Play(1.2);
        Assert.Equal("TOKENS", guides.ActiveTutorial?.Id);
    }

    [Fact]
    public void The_panel_More_opens_with_a_click_and_closes_with_the_next_click_anywhere()
    {
        using var folder = new TestFolder();
        using (var before = new World(new WorldOptions { DataFolder = folder.FullName }))
            before.Preferences.Set("HasTriedAuthentication", 1);
        using var practice = new Practice(folder.FullName);
        practice.CloseMenus();
        Assert.False(practice.Game.Sees("SignInButton"));
        practice.Press("MoreButton");
        Assert.True(practice.Game.Sees("SignInButton"));

        // Banners appear at the same place, so they wait until the panel is closed.
        practice.Get<NotificationsService>().EnqueueNotification(new NotificationModel(this, () => "News", () => "Good ones", "paw", () => { }));
        practice.World.Play(3);
        Assert.False(IsBannerShown());
        practice.Game.Tap(new Vector2(300, 900));
        Assert.False(practice.Game.Sees("SignInButton"));
        while (practice.Get<PaxUISystem>().IsMenuOpen) practice.Game.Press(Key.Escape);
        practice.World.Play(2);
        Assert.True(IsBannerShown());

        bool IsBannerShown() => practice.World.Scenes.FindAll<NotificationWidget>().Any(banner => banner.IsShowing);
    }

    /// <summary>The popup ignores clicks at first, since the player may have meant something else.</summary>
    [Fact]
    public void The_popup_for_rating_the_game_appears_after_four_rescued_strays_as_soon_as_the_player_is_idle()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        ComeBackWith(strays: 3);
        practice.World.Play(10);
        Assert.False(practice.Game.Sees("StarsPopup"));

        ComeBackWith(strays: 4);
        practice.Press("BuildingsButton");
        practice.World.Play(10);
        Assert.False(practice.Game.Sees("StarsPopup"));
        practice.Get<NotificationsService>().EnqueueNotification(new NotificationModel(this, () => "News", () => "Four strays", "paw", () => { }));
        practice.Game.Press(Key.Escape);
        practice.World.Play(1.5);
        Assert.False(practice.Game.Sees("StarsPopup"), "a banner waits");
        practice.World.Input.Move(new Vector2(300, 500));
        practice.World.Step(0.02f);
        practice.World.Input.Press();
        practice.World.Step(0.02f);
        practice.World.Input.Move(new Vector2(300, 560)); // The player drags the city.
        practice.World.Play(3);
        practice.World.Input.Release();
        practice.World.Play(0.8);
        Assert.False(practice.Game.Sees("StarsPopup"));
        practice.Game.Until(() => practice.Game.Sees("StarsPopup") && !practice.Get<StarsPopup>().IsTransitioning);
        practice.Game.Press("Stars5", thenSeconds: 0.6);
        Assert.True(practice.Game.Sees("StarsPopup"));
        practice.Press("Stars5");
        practice.World.Play(4);
        Assert.Equal((false, "Thank you!"),
            (practice.Game.Sees("StarsPopup"), practice.World.Scenes.FindAll<NotificationWidget>()[0].Object.GetBelow<Label>()!.Text));

        void ComeBackWith(int strays)
        {
            practice.Get<StatisticsSystem>().SetInt(PaxStatisticsService.TotalRescuedPets, strays);
            practice.Press("BuildingsButton");
            practice.Game.Press(Key.Escape);
        }
    }

    [Fact]
    public void Buttons_in_the_bottom_bar_cannot_be_clicked_while_the_bar_is_hidden()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        var screens = practice.Get<PaxUISystem>();
        screens.MainMenu.HideBottomContent();
        practice.Press("ShopButton");
        Assert.False(practice.Game.Sees("ShopMenu"));
        practice.CloseMenus();
        screens.MainMenu.ShowBottomContent();
        practice.World.Play(0.5);
        practice.Press("ShopButton");
        Assert.True(practice.Game.Sees("ShopMenu"));
    }

    [Fact]
    public void The_players_progress_is_not_added_again_when_he_reopens_the_menu_of_achievements()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Get<StatisticsSystem>().SetInt("CONSULTATION_HEALED", 130);
        practice.Press("MoreButton");
        Assert.True(practice.World.Scenes.FindObject("SignInButton")!.Get<HudButton>()!.IsOn);
        practice.Press("SignInButton");
        Assert.Equal((100, 130), Counts());
        practice.CloseMenus();
        practice.Do(() => practice.Get<AchievementsMenuController>().ShowMenu());
        Assert.Equal((100, 130), Counts());

        (int, int) Counts()
        {
            practice.World.Play(1);
            var texts = practice.World.Scenes.FindObject("AchievementsMenu")!.GetAllBelow<Label>().Select(label => label.Text).ToList();
            return (texts.Contains("100/100") ? 100 : 0, texts.Contains("130/2,000") ? 130 : 0);
        }
    }

    /// <summary>The steps are reported one by one. An older game may have stored slightly less than 100 percent.</summary>
    [Fact]
    public void An_achievement_is_completed_by_its_last_step_even_if_percentages_were_rounded()
    {
        using var practice = new Practice();
        var platform = practice.Get<IPlatformAchievements>();
        for (var hearing = 0; hearing < 299; hearing++) platform.Increment("HEARINGS_300", 1, Assert.True);
        Assert.False(IsCompleted());
        platform.Increment("HEARINGS_300", 1, Assert.True);
        Assert.True(IsCompleted());
        practice.World.Preferences.Set("achievement_HEARINGS_300", "99.99999999999999");
        Assert.True(IsCompleted());

        bool IsCompleted()
        {
            var isCompleted = false;
            platform.Load(all => isCompleted = all!.Single(achievement => achievement.Id == "HEARINGS_300").IsCompleted);
            return isCompleted;
        }
    }

    /// <summary>The exceptions stop neither the other buttons nor the next guide.</summary>
    [Fact]
    public void A_feature_that_throws_exceptions_loses_only_its_own_button()
    {
        using var game = new PlayedGame(done: PlayedGame.AllGuidesExcept("TOKENS"), more: new OddFeature())
            .UntilPlaying();
        game.World.Play(3);
        Assert.Equal((false, true), (game.Sees("LawyersButton"), game.Sees("BuildingsButton")));
        var services = game.World.Scenes.Find("Game")!.Services!;
        services.Resolve<CurrencyService>().TokensController.AddAmount(100);
        game.Press("BuildingsButton", thenSeconds: 1);
        game.Press(Key.Escape);
        game.World.Play(2);
        Assert.Equal("TOKENS", services.Resolve<ITutorialsSystem>().ActiveTutorial?.Id);
        Assert.Equal(4, game.Problems.Count);
    }

    private sealed class OddFeature : GameModule, IAlertsCalculator
    {
        protected override void Load(ContainerBuilder builder)
        {
            builder.RegisterInstance(this);
            builder.HudButton<OddFeature>("LawyersButton", isThere: _ => throw new InvalidOperationException());
            builder.HudButton<OddFeature>("SkillsButton", secondsLeft: _ => throw new InvalidOperationException());
            builder.HudAlert<OddFeature>("InvestigationsButton");
            builder.MenusFollow<OddFeature>((_, _) => throw new InvalidOperationException());
        }

        public int CalculateNumberOfAlerts() => throw new InvalidOperationException();
    }

    [Fact]
    public void The_money_counter_and_the_prices_in_room_menus_change_with_the_chosen_language()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Money.AddAmount(1234 - practice.Money.GetAmount());
        practice.World.Play(0.1);
        practice.Get<IZoneMenus>().Open(practice.Room<PaxZoneController>("DELIVERY_BOOTH_01"));
        practice.World.Play(1);
        Assert.Equal(("1,234", "<sprite name=money> Free"), Seen());

        practice.World.Texts.Switch("ES");
        practice.CloseMenus();
        practice.Get<IZoneMenus>().Open(practice.Room<PaxZoneController>("DELIVERY_BOOTH_01"));
        practice.World.Play(1);
        Assert.Equal(("1.234", "<sprite name=money> Gratis"), Seen());

        (string, string) Seen() => (practice.Game.Text("MoneyTab/Number"), practice.Game.Text("BuildButton/Column/Price"));
    }

    [Fact]
    public void Paid_salaries_are_shown_only_if_no_menu_is_open_and_no_guide_runs_when_they_are_paid()
    {
        using var practice = new Practice();
        practice.HireFor();
        practice.Money.AddAmount(500);
        practice.CloseMenus();
        practice.Do(() => practice.Get<LawyerDraftMenuController>().ShowMenu());
        practice.World.Play(1);
        var payments = new List<double>();
        practice.Get<PaxBalanceService>().SalariesPaid += payments.Add;
        practice.Until(() => payments.Count == 2);
        practice.World.Play(1);
        Assert.True(practice.Get<PaxUISystem>().IsMenuOpen);
        Assert.Equal(0, Notice().Group.Alpha);
        practice.CloseMenus();
        practice.World.Play(5);
        Assert.Equal((2, 0), (payments.Count, Notice().Group.Alpha));
        practice.Until(() => Notice().Group.Alpha > 0);
        Assert.Equal($"−{payments[2]}", practice.Game.Text("MoneyChangedTab/Amount"));

        // A guide that restricts the clicks may point at the same place.
        practice.World.Play(5);
        practice.Get<PaxUISystem>().InputModule.clickableObject = "SkillsButton";
        practice.Until(() => payments.Count == 4);
        practice.World.Play(1);
        Assert.Equal(0, Notice().Group.Alpha);

        MoneyChangedTabWidget Notice() => practice.World.Scenes.FindAll<MoneyChangedTabWidget>()[0];
    }

    [Fact]
    public void The_message_about_paid_salaries_does_not_cover_the_button_for_skills()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        practice.Get<PaxUISystem>().Header.ShowMoneyChangedTab(-20, "Salaries");
        practice.World.Play(1);
        Assert.Equal("−20", practice.Game.Text("MoneyChangedTab/Amount"));
        var notice = CornersOf("MoneyChangedTab");
        var button = CornersOf("SkillsButton");
        Assert.True(notice[0].X > button[2].X);

        Vector3[] CornersOf(string name) => practice.World.Scenes.FindObject(name)!.Area!.WorldCorners();
    }

    /// <summary>The counter must remember the amount, since its text is shortened.</summary>
    [Fact]
    public void The_animation_of_a_currency_counter_starts_at_the_old_amount_even_if_that_is_shown_shortened()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        var seen = new List<double>();
        var money = practice.Get<PaxUISystem>().Header.MoneyWidget;
        var write = money.Write;
        money.Show(100_000_000);
        Assert.Equal("100.000M", money.Counter.Text);

        money.Write = value =>
        {
            seen.Add(value);
            return write(value);
        };
        money.DOValue(150_000_000, 0.5f);
        practice.World.Play(0.6);
        Assert.Equal(seen.Order(), seen);
        Assert.InRange(seen[0], 100_000_000, 130_000_000);
        Assert.Equal("150.000M", money.Counter.Text);
    }

    [Fact]
    public void A_blinking_currency_counter_turns_white_again_even_if_coins_arrive_meanwhile()
    {
        using var practice = new Practice();
        var header = practice.Get<PaxUISystem>().Header;
        header.Blink(eCurrencyType.MONEY);
        practice.World.Play(0.1);
        Assert.NotEqual(Theme.White, header.MoneyWidget.Counter.Label.Color);
        header.MoneyWidget.Counter.Beat();
        practice.World.Play(1);
        Assert.Equal(Theme.White, header.MoneyWidget.Counter.Label.Color);
    }

    [Fact]
    public void The_counter_of_gems_changes_only_when_the_flying_gems_have_landed()
    {
        using var practice = new Practice();
        practice.CloseMenus();
        var gems = practice.Get<PaxUISystem>().Header.GemsWidget.Counter;
        var before = gems.Text;
        practice.Do(() =>
        {
            practice.Get<UserController>().AddResourceAmount(CurrencyService.GEMS_CURRENCY, 40);
            practice.Get<IResourcesEffectsService>().AddCurrencyAnimatedFromUiPoint(eResourceType.GEMS, 40, default);
        });
        practice.World.Play(1);
        practice.Money.AddAmount(1);
        practice.World.Play(0.1);
        Assert.Equal(before, gems.Text);
        practice.World.Play(4);
        Assert.Equal(practice.Get<CurrencyService>().Gems.ToString(), gems.Text);
        Assert.NotEqual(before, gems.Text);
    }

    private sealed class RunningGuide(string id) : ITutorialsSystem
    {
        public TutorialController? ActiveTutorial { get; } = id == "" ? null : new TutorialController(id, "", null);
        public bool IsAnyTutorialRunning => ActiveTutorial is not null;
        public bool IsEnabled => true;
        public void Initialize() { }
        public void Dispose() { }
        public void Enable() { }
        public bool TryStartTutorial(IEnumerable<string> ids) => false;
        public bool TryStartTutorial(string id) => false;
        public bool TryStartAnyTutorial() => false;
        public void CompleteActiveTutorial() { }
        public void SendEvent(string eventName) { }
    }
}
