using Pax.Engine;

namespace Pax.Tests.Economy;

public sealed class VideoProfitsTests
{
    [Fact]
    public void Videos_raise_profits_for_an_hour_at_most()
    {
        using var economy = new TestEconomy();
        var boost = economy.Services.Resolve<VideoProfitsService>();
        for (var video = 0; video < 7; video++) boost.OnProfitVideoWatched();
        Assert.Equal((3600f, 0.5f), (boost.RemainingTime, boost.GetProfitsBonus()));

        boost.Tick(3590);
        var saved = boost.GeneratePersistentData();
        boost.Tick(15);
        Assert.Equal((0f, 0f), (boost.RemainingTime, boost.GetProfitsBonus()));

        boost.LoadPersistentData(saved);
        Assert.Equal((10f, 0.5f), (boost.RemainingTime, boost.GetProfitsBonus()));
    }

    [Theory]
    [InlineData(false, "One film, and cases pay more for ten minutes: fees +50%.")]
    [InlineData(true, "All fees +75%")]
    public void Videos_for_higher_profits_are_not_offered_to_a_player_with_a_helper_for_profits(bool hasHelper, string told)
    {
        using var practice = new Game.Practice();
        practice.CloseMenus();
        practice.Get<PaxGameStaticModel>().managers["AUNT_PENNY"].value = 0.75f;
        practice.Get<VideoProfitsService>().OnProfitVideoWatched();
        if (hasHelper) practice.Get<Torvane.Pax.People.IManagerService>().HireManager("AUNT_PENNY");
        practice.Get<Torvane.Pax.GameUi.PaxUISystem>().MainMenu.Refresh();
        practice.World.Play(0.1);
        var button = practice.World.Scenes.FindObject("MultiplierButton")!.Get<Torvane.UI.HudButton>()!;
        Assert.Equal(hasHelper ? ("", "+75%") : ("10:00", "+50%"), (button.TimeLeft, button.Title.Text));
        practice.Press("MultiplierButton");
        practice.World.Play(1);
        Assert.Equal(hasHelper ? $"Aunt Penny · {told}" : told, practice.World.Scenes.FindObject("VideoMultiplierMenu")!.FindBelow("Description")!.Get<Label>()!.Text);
        Assert.Equal(!hasHelper, practice.Game.Sees("MultiplierVideoButton"));
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void A_video_button_promises_only_the_time_that_the_video_can_really_add_or_save()
    {
        using var practice = new Game.Practice();
        practice.CloseMenus();
        practice.Press("MultiplierButton");
        practice.World.Play(1);
        Assert.Equal(("One more film makes it a full hour: +5\u00A0min.", true), Offer(3300));
        Assert.Equal(("That's the full hour.", false), Offer(3585));
        practice.Get<Torvane.Pax.People.IManagerService>().HireManager("NO_ADS");
        Assert.Equal(("That's the full hour.", false), Offer(3600));
        Assert.Equal(("One more click makes it a full hour: +16\u00A0s.", true), Offer(3584));
        practice.CloseMenus();

        var office = practice.Room<PaxZoneController>("CONSULTATION_02");
        practice.Do(() => office.Build.LevelUp());
        practice.Do(() => practice.Get<IZoneMenus>().Open(office));
        practice.World.Play(1);
        practice.Do(() => office.Build.Tick(office.Build.RemainingTime - 10));
        practice.World.Step(0.1f);
        Assert.Equal("−10\u00A0s", practice.World.Scenes.FindObject("FinishNowVideoButton")!.FindBelow("Time")!.Get<Label>()!.Text);
        Assert.Empty(practice.Problems);

        (string Words, bool CanPress) Offer(float secondsLeft)
        {
            practice.Get<VideoProfitsService>().LoadPersistentData(new() { remainingTime = secondsLeft });
            practice.World.Play(0.1);
            var menu = practice.World.Scenes.FindObject("VideoMultiplierMenu")!;
            return (menu.FindBelow("Description")!.Get<Label>()!.Text["Cases pay more: fees +50%. ".Length..],
                menu.FindBelow("MultiplierVideoButton")!.Get<Torvane.UI.ButtonBase>()!.Interactable);
        }
    }

    [Fact]
    public void A_video_button_is_disabled_if_less_time_remains_than_the_video_lasts_unless_the_doorman_is_hired()
    {
        using var practice = new Game.Practice();
        practice.CloseMenus();
        var office = practice.Room<PaxZoneController>("RAY_01");
        practice.Do(() => office.Build.LevelUp());
        practice.Do(() => practice.Get<IZoneMenus>().Open(office));
        practice.World.Play(1);
        practice.Do(() => office.Build.Tick(office.Build.RemainingTime - 16.5f));
        Assert.Equal(("video", true), Film("FinishNowVideoButton"));
        practice.World.Play(2);
        Assert.Equal(("hourglass", false), Film("FinishNowVideoButton"));
        practice.CloseMenus();

        var strays = practice.Get<PetDraftSystem>();
        strays.TimeLeft = 17.5f;
        practice.Do(() => practice.Get<PetsMenuController>().ShowSubMenu(ePetsSubMenuType.RESCUE, instant: true));
        practice.World.Play(1);
        Assert.Equal(("video", true), Film("RescueVideoButton"));
        practice.World.Play(2);
        Assert.Equal(("hourglass", false), Film("RescueVideoButton"));
        practice.Get<Torvane.Pax.People.IManagerService>().HireManager("NO_ADS");
        practice.World.Play(1);
        Assert.Equal(("doorman", true), Film("RescueVideoButton"));
        Assert.Empty(practice.Problems);

        (string Icon, bool CanPress) Film(string name)
        {
            var button = practice.World.Scenes.FindObject(name)!.Get<Torvane.Pax.GameUi.VideoButton>()!;
            return (button.Icon.Image, button.Interactable);
        }
    }

    /// <summary>The button promises ten minutes. When the film has ended, another one would save only three.</summary>
    [Fact]
    public void A_video_shortens_research_by_the_time_that_its_button_promised()
    {
        using var practice = new Game.Practice();
        practice.CloseMenus();
        var research = practice.Get<InvestigationSystem>().Find("LAW_TRIAL_FEES")!;
        practice.Do(() =>
        {
            research.LoadPersistentData(new() { level = 2, inProgress = true, unlockTimeLeft = 610 });
            practice.Get<InvestigationsMenuController>().ShowMenu();
        });
        practice.World.Play(1);
        practice.Press("InvestigationFinishVideoButton");
        practice.World.Play(20);
        Assert.Equal(3, research.Level);
        Assert.Empty(practice.Problems);
    }

    [Fact]
    public void Payments_are_described_as_boosted_while_the_bonus_of_a_video_lasts_and_a_banner_announces_its_end()
    {
        using var practice = new Game.Practice();
        practice.CloseMenus();
        var films = practice.Get<VideoProfitsService>();
        Assert.Equal("a case", Figure());
        films.OnProfitVideoWatched();
        practice.World.Play(2);
        Assert.Equal(("a boosted case", false), (Figure(), practice.Banner == "The film has ended"));

        films.Tick(600);
        practice.World.Play(2);
        Assert.Equal(("a case", "The film has ended"), (Figure(), practice.Banner));

        string Figure() => practice.Get<Torvane.Pax.Game.ZonesStatsService>().GetStatsForZone(practice.Office())[0].title;
    }

    [Fact]
    public void Videos_that_shorten_research_are_limited_and_their_cooldown_runs_while_the_game_is_closed()
    {
        using var practice = new Game.Practice();
        var reducer = practice.Get<ProgressTimeReducerSystem>();
        Assert.Equal((180, 60, 0), (reducer.GetReductionTime(599), reducer.GetReductionTime(59), reducer.GetReductionTime(-1)));
        reducer.StartCooldown("LAW_FEES_0", 100);
        Assert.Equal((1, 60), (reducer.GetRemainingAds("LAW_FEES_0", 100), reducer.GetRemainingCooldown("LAW_FEES_0")));

        practice.World.Play(20.5, frame: 0.1f);
        reducer.LoadPersistentData(reducer.GeneratePersistentData());
        Assert.Equal(40, reducer.GetRemainingCooldown("LAW_FEES_0"));
        practice.Do(() => practice.Get<AwayService>().SimulateGame(30));
        Assert.Equal(10, reducer.GetRemainingCooldown("LAW_FEES_0"));
        practice.Do(() => practice.Get<AwayService>().SimulateGame(30));
        Assert.Empty(reducer.GeneratePersistentData().cooldowns);
        reducer.StartCooldown("LAW_FEES_0", 100);
        Assert.Equal((0, 60), (reducer.GetRemainingAds("LAW_FEES_0", 100), reducer.GetRemainingCooldown("LAW_FEES_0")));
        practice.Do(() => practice.Get<ITimeWarpService>().Leap(40, origin: null));
        Assert.Equal(20, reducer.GetRemainingCooldown("LAW_FEES_0"));
    }
}
