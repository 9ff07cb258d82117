using Autofac;
using Pax.Engine;
using Pax.Tests.Game.Start;
using Pax.Tests.Online;
using Pax.Tests.Pets;
using Torvane.Core;
using Torvane.Core.Game.Utils;
using Torvane.Online;
using Torvane.UI;

namespace Pax.Tests.Game;

public sealed class AnalyticsTests
{
    public static TheoryData<DesignEvent, string, float?> Events => new()
    {
        {
            new ProgressZoneEvent(ProgressZoneEvent.eProgressZoneState.START, "T", 5, 1.5f), "Progress:Zone:Start:T:RANK_05", 1.5f
        },
        {
            new SpendGemsEvent(SpendGemsEvent.eSpendGamesEventType.SKIP_BUILD, "SHOP", 123, 7), "SpendGems:SkipBuild:SHOP:RANK_123", 7
        },
        { new SpendConsumableEvent("LONG_NAP", 9, 1), "SpendConsumable:LongNap:RANK_09", 1 },
        { new TutorialEvent(TutorialEvent.eTutorialState.COMPLETE, "FIRST", "", 2), "Tutorial:COMPLETE:FIRST:Complete", 2 },
        { new TutorialEvent(TutorialEvent.eTutorialState.STEP, "FIRST", "3", 2), "Tutorial:STEP:FIRST:3", 2 },
        { new OfferEvent("sale", OfferEvent.eOfferEventState.BUY_IN_SHOP), "Offer:INAPP_ID_sale:BuyInShop", null },
    };

    [Theory, MemberData(nameof(Events))]
    public void Events_read_like_this(DesignEvent told, string id, float? value) =>
        Assert.Equal((id, value), (told.DesignId, told.Value));

    [Fact]
    public void Events_carry_the_hours_since_the_first_session_and_what_was_in_the_way()
    {
        var tools = new AnalyticToolsService(new Clock { Time = 10_000 }, new UserModel { first_session = 10_000 - 90 * 60 });
        Assert.Equal(1.5f, tools.GetTimeInHoursFromRegister());
        Assert.Equal("builders_2/3",
            tools.GetFormatProgressBlockedNumericCause(ProgressBlockedEvent.eProgressBlockedNumericCause.BUILDERS, 2, 3));
        Assert.Equal(2, tools.CountTagsAffinityFromPetAndFamily(["A", "B"], ["B", "B", "C"]));
    }

    [Fact]
    public void Guides_tell_how_far_the_player_gets()
    {
        var sent = new SentEvents();
        var tools = new AnalyticToolsService(new Clock { Time = 7200 }, new UserModel { first_session = 3600 });
        var steps = new TxtEngineEventListener(sent, tools);
        steps.OnCommandCompleted(new TxtCommandWait(), 7, "NEEDS");
        steps.OnCommandCompleted(new TxtCommandCamera(), 8, "NEEDS");
        steps.OnCommandCompleted(new TxtCommandSay(), 9, "");
        using var practice = new Practice();
        var guides = new OroTutorialEventsListener(null!, null!, sent, tools, practice.World);
        practice.World.Scenes.Find("Game")!.Services!.Fill(guides);
        guides.OnTutorialAutocompleted(new TutorialController("INTRO", "", null));
        Assert.Equal(
            ["Tutorial:STEP:NEEDS:007", "Tutorial:intro:STARTED", "Tutorial:intro:FINISHED", "Tutorial:intro:AUTOCOMPLETED"],
            sent.Cast<DesignEvent>().Select(told => told.DesignId));
    }

    private sealed class Clock : ITimeProvider { public int Time { get; init; } }

    [Theory]
    [InlineData("5", 5, 0)]
    [InlineData("soon", 3, 1)]
    [InlineData("2.5", 3, 1)]
    [InlineData(null, 3, 0)]
    public void Sales_begin_with_the_session_that_is_tried_out(string? remote, int session, int mistakes)
    {
        using var world = new World();
        world.Log.Line += (_, _) => mistakes--;
        var tried = new TestABUtils(world.Log);
        tried.OnRemoteConfigLoaded(remote);
        Assert.Equal((session, 0), (tried.MinSessionToShowSales, mistakes));
    }

    [Fact]
    public void Builds_are_told_from_the_first_coin_to_the_last_brick()
    {
        var sent = new SentEvents();
        using var game = new PlayedGame(more: new Told(sent)).UntilPlaying();
        var services = game.World.Scenes.Find("Game")!.Services!;
        var adapter = services.Resolve<UIZonesAdapter>();
        var zones = services.Resolve<IZonesSystem>();
        var office = (PaxZoneController)zones.Find("CONSULTATION_01")!;
        var desk = (PaxZoneController)zones.Find("RECEPTION")!;
        services.Resolve<CurrencyService>().MoneyController.AddAmount(1000);
        sent.Clear();
        adapter.LevelUpZone(office);
        adapter.LevelUpZone(desk);
        services.Resolve<UserModel>().resources["gems"].Value = 0;
        adapter.PurchaseInstantBuild(office, upgrade: true);
        office.Build.FinishBuildingProcess();
        Assert.Equal(
        [
            "Progress:Zone:Start:CONSULTATION_01_T1:RANK_01", "Progress:Blocked:Zone:RECEPTION_T1:builders_1/1",
            "LackGems:SkipUpgrade:CONSULTATION_01:RANK_01", "Progress:TIER_CONSULTATION_01_1",
            "Progress:Zone:Complete:CONSULTATION_01_T2:RANK_01", "Progress:BUILD_ZONE_CONSULTATION_01_2",
        ], sent.OfType<DesignEvent>().Select(told => told.DesignId).Where(id => !id.StartsWith("Server")));

        // What he has, not what it costs.
        Assert.Equal(0, sent.OfType<LackGemsEvent>().Single().Value);
    }

    [Fact]
    public void A_way_out_is_told_when_it_is_seen_and_when_it_is_taken()
    {
        var sent = new SentEvents();
        using var game = new PlayedGame(more: new Told(sent)).UntilPlaying();
        var services = game.World.Scenes.Find("Game")!.Services!;
        Assert.Empty(Ways());
        services.Resolve<IZonesEventsListenerProxy>().OnZoneClicked(services.Resolve<IZonesSystem>().Find("SURGERY_01")!);
        game.World.Play(1);
        Assert.Equal(["SolveButton:SHOWN"], Ways());
        game.Press("SolveButton", thenSeconds: 0.1); // Where it leads, there is the next one.
        Assert.Equal(["SolveButton:SHOWN", "SolveButton:CLICKED"], Ways());

        IEnumerable<string> Ways() => sent.OfType<DesignEvent>().Select(told => told.DesignId).Where(id => id.StartsWith("SolveButton"));
    }

    /// <summary>The pug's second goal brings rosettes, the practice's second one gems.</summary>
    [Fact]
    public void Of_a_goal_for_a_breed_only_its_currency_is_told_and_of_others_all()
    {
        var sent = new SentEvents();
        using var practice = new Practice(new PlayedGame(more: new Told(sent)).UntilPlaying());
        practice.CloseMenus();
        AdoptionTests.Guest(practice, "PUG_01");
        for (var snack = 0; snack < 3; snack++)
            practice.Get<PaxStatisticsService>().OnPetProcessed(eShelterPetRequirements.FOOD, ePetBreed.PUG);
        sent.Clear();
        var album = practice.Get<PetsCollectionQuestsService>();
        for (var goal = 0; goal < 2; goal++)
        {
            practice.Do(() => album.UpdateQuest(ePetBreed.PUG));
            practice.Do(() => album.ClaimReward(ePetBreed.PUG));
            practice.World.Play(2);
        }
        Assert.Equal(["PetQuests PUG_2 10 token"], Events());

        sent.Clear();
        practice.Get<StatisticsSystem>().SetInt("CONSULTATION_01_STARS", 2);
        var main = practice.Get<PaxQuestSystem>().ActiveQuestGroup!.Quests["MAIN_02"];
        practice.Do(() => practice.Get<UIQuestsAdapter>().ClaimQuest(main, practice.Get<QuestsMenuController>()));
        practice.World.Play(2);
        Assert.Equal(
        [
            "Quests:Claimed:MAIN_02", "Quest MAIN_02 5 gems", "GainGems:Quest:QU_CONSULTATION_01_STARS:RANK_01",
            "Quest:QU_CONSULTATION_01_STARS:1", "Quests MAIN_02 5 gems",
        ], Events());

        IEnumerable<string> Events() => sent.Select(told => told switch
        {
            ResourceEvent gain => $"{gain.ItemType} {gain.ItemId} {gain.ResourceAmount} {gain.ResourceType}",
            DesignEvent design => design.DesignId,
            _ => $"{told}",
        }).Where(told => !told.StartsWith("Server:"));
    }

    [Fact]
    public void What_the_player_wants_of_the_shop_is_told_before_he_pays()
    {
        var sent = new SentEvents();
        using var practice = new Practice(new PlayedGame(more: new Told(sent)).UntilPlaying());
        practice.World.Preferences.Set("Pax_SessionCount", 9);
        practice.CloseMenus();
        var sale = practice.Get<UISalesAdapter>().FindSaleToOffer()!;
        practice.Do(() => practice.Get<ShopMenuController>().Show(ShopMenu.eFocusTarget.SALES));
        practice.World.Play(1);
        foreach (var card in (string[])["sale_0", "starter_pack"])
        {
            practice.Do(() => practice.World.Scenes.FindObject($"ShopBuyButton_{card}")!.Get<ButtonBase>()!.onClick!());
            practice.World.Play(1);
            practice.Press("StoreReject");
            practice.World.Play(1);
        }
        Assert.Equal([$"Offer:INAPP_ID_{sale.id}:BuyInShop", "Offer:INAPP_ID_starter_pack:BuyInShop"],
            sent.OfType<OfferEvent>().Select(told => told.DesignId).Where(id => id.EndsWith("Shop")));
    }

    [Fact]
    public void Of_a_stray_is_told_how_much_the_neighbours_know()
    {
        var sent = new SentEvents();
        using var practice = new Practice(new PlayedGame(more: new Told(sent)).UntilPlaying());
        practice.CloseMenus();
        practice.Build("LODGING");
        var stray = practice.Get<RescueService>().RescueSlots[0].Pet!;
        stray.Tags[0].Discover();
        practice.Money.AddAmount(stray.RescueCost);
        practice.Do(() => practice.Get<RescueUIAdapter>().RescuePet(stray));
        Assert.Equal($"Shelter:RescueSuccess:{stray.TemplateId}:1/{stray.Tags.Count}", Assert.Single(sent.OfType<ShelterEvent>()).DesignId);
    }

    private sealed class Told(SentEvents events) : Module
    {
        protected override void Load(ContainerBuilder builder) => builder.RegisterInstance(events).As<IAnalyticsProvider>();
    }
}
