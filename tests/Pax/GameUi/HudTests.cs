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
    public void A_button_comes_with_the_guide_that_explains_it(string done, string running, string expected)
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
    public void So_do_the_counters(string done, bool areThere)
    {
        using var game = new PlayedGame(done: done.Split(',')).UntilPlaying();
        game.Until(() => game.Sees("LawyersButton"));
        game.World.Play(0.5);
        Assert.Equal((areThere, areThere), (game.Sees("MoneyTab"), game.Sees("SettingsButton")));
    }

    /// <summary>A room may lie behind it.</summary>
    [Fact]
    public void What_leads_nowhere_keeps_taps_from_the_city_all_the_same()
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

    /// <summary>A name or a badge hangs out of its button, and a folder's title out of the folder: a room may lie behind them.</summary>
    [Theory]
    [InlineData(540, 960, "EN")]
    [InlineData(1280, 800, "ES")]
    public void What_is_seen_is_what_is_pressed(int width, int height, string language)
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

    /// <summary>Who opens another menu at once is left alone.</summary>
    [Fact]
    public void The_next_guide_waits_until_the_player_has_looked_at_his_city_for_a_moment()
    {
        using var game = new PlayedGame(done: [.. Enum.GetNames<eTutorial>().Except(["TOKENS"])]).UntilPlaying();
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
    public void A_tap_slides_the_panel_in_and_the_next_one_anywhere_sends_it_away()
    {
        using var folder = new TestFolder();
        using (var before = new World(new WorldOptions { DataFolder = folder.FullName }))
            before.Preferences.Set("HasTriedAuthentication", 1);
        using var practice = new Practice(folder.FullName);
        practice.CloseMenus();
        Assert.False(practice.Game.Sees("SignInButton"));
        practice.Press("MoreButton");
        Assert.True(practice.Game.Sees("SignInButton"));

        // Banners come where it hangs: they wait.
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

    /// <summary>After the fourth stray, and once he has only looked at his city for a moment. A press that comes too early isn't his answer.</summary>
    [Fact]
    public void Who_has_saved_some_strays_is_asked_how_he_likes_it()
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
        practice.World.Input.Move(new Vector2(300, 560)); // He pulls at his city.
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
    public void A_bar_that_has_faded_away_takes_no_taps()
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
    public void Whoever_is_signed_in_sees_what_he_has_achieved_and_it_counts_once()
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

    /// <summary>One hearing at a time, and whoever stood a hair below it.</summary>
    [Fact]
    public void The_last_step_of_an_achievement_completes_it_however_its_share_is_rounded()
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

    /// <summary>Its button is gone, and the next guide comes all the same.</summary>
    [Fact]
    public void A_feature_that_fails_costs_the_others_nothing()
    {
        using var game = new PlayedGame(done: [.. Enum.GetNames<eTutorial>().Except(["TOKENS"])], more: new OddFeature())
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
    public void Numbers_and_prices_follow_a_change_of_language()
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
    public void The_counter_tells_of_one_payment_of_salaries_and_of_none_while_a_menu_is_open_or_a_guide_leads_the_player()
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

        // The hand of a guide would lie upon it.
        practice.World.Play(5);
        practice.Get<PaxUISystem>().InputModule.clickableObject = "SkillsButton";
        practice.Until(() => payments.Count == 4);
        practice.World.Play(1);
        Assert.Equal(0, Notice().Group.Alpha);

        MoneyChangedTabWidget Notice() => practice.World.Scenes.FindAll<MoneyChangedTabWidget>()[0];
    }

    [Fact]
    public void Whoever_is_told_of_salaries_sees_his_buttons_all_the_same()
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

    /// <summary>A shortened number can't be read back from its text.</summary>
    [Fact]
    public void A_counter_counts_on_from_the_number_that_it_shows()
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
    public void A_counter_that_was_too_low_is_white_again_although_more_comes_meanwhile()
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
    public void Gems_that_still_fly_are_not_counted_before_they_land()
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
