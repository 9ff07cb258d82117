using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game;
using Torvane.Online;
using Torvane.Pax.Economy;
using Torvane.Pax.Game;
using Torvane.Pax.GameUi;
using Torvane.Pax.Lawyers;

namespace Pax.Tests.GameUi;

public sealed class BannerTests : IDisposable
{
    private readonly Practice _practice = new();
    private readonly List<string> _opened = [];

    private NotificationsService Banners => _practice.Get<NotificationsService>();
    private NotificationWidget? Shown => _practice.World.Scenes.FindAll<NotificationWidget>().Find(banner => banner.IsShowing);
    private string? Title => Shown?.Object.FindBelow("Title")!.Get<Label>()!.Text;

    public BannerTests()
    {
        _practice.CloseMenus();
        Banners.EnqueueNotification(New("first"));
        Banners.EnqueueNotification(New("second"));
    }

    public void Dispose() => _practice.Dispose();

    [Fact]
    public void One_comes_after_the_other_and_none_about_what_the_player_has_seen()
    {
        Assert.Null(Title);
        _practice.World.Play(1.2);
        Assert.Equal("first", Title);
        var third = New("third");
        Banners.EnqueueNotification(third);
        Banners.RemoveNotificationsFromSource("second", this);

        _practice.World.Play(4);
        Assert.Equal("first", Title);
        _practice.World.Play(3);
        Assert.Equal("third", Title);
        _practice.World.Play(8);
        Assert.Null(Title);
    }

    [Fact]
    public void A_tap_leads_there_once_and_a_push_sends_it_away()
    {
        _practice.World.Play(1.6);
        _practice.Game.Tap(Middle(Shown!), thenSeconds: 0);
        _practice.Game.Tap(Middle(Shown!), thenSeconds: 2);
        Assert.Equal("second", Title);

        var input = _practice.World.Input;
        input.Move(Middle(Shown!));
        _practice.World.Step(0.02f);
        input.Press();
        _practice.World.Step(0.02f);
        input.Move(Middle(Shown!) + new Vector2(0, 60));
        _practice.World.Step(0.02f);
        input.Release();
        _practice.World.Play(0.5);
        Assert.Null(Title);
        Assert.Single(_opened);
    }

    [Fact]
    public void What_was_built_or_found_out_is_told_and_opened()
    {
        _practice.World.Play(14);
        var office = _practice.Office("CONSULTATION_02");
        office.Build.LevelUp();
        Assert.True(office.Build.IsBuilding);
        office.Build.FinishBuildingProcess();
        _practice.World.Play(1.6);
        Assert.Equal("The builders are done", Title);
        _practice.Game.Tap(Middle(Shown!), thenSeconds: 1);
        Assert.True(_practice.Get<PaxUISystem>().IsMenuOpen);
        Assert.Null(Shown);

        _practice.CloseMenus();
        var research = _practice.Get<InvestigationSystem>();
        _practice.Stars = 20;
        _practice.Get<CurrencyService>().MoneyController.AddAmount(500);
        var fees = research.Investigations.First(research.CanBeInvestigated);
        Assert.True(research.StartInvestigation(fees));
        research.FinishInvestigation(fees);
        _practice.World.Play(1.6);
        _practice.Game.Tap(Middle(Shown!), thenSeconds: 1);
        Assert.True(_practice.Game.Sees("InvestigationsMenu"));
    }

    [Fact]
    public void Away_from_the_game_the_next_thing_of_each_kind_is_told()
    {
        _practice.Office("CONSULTATION_02").Build.LevelUp();
        _practice.Office("RAY_01").Build.LevelUp();
        var zones = _practice.Get<IZonesSystem>();
        var notifications = _practice.Get<LocalPushNotificationGenerator>().GenerateNotifications();
        Assert.Equal(["ZONE_BUILDING_ENDED", "DRAFT_NEXT_ROLL"], notifications.Select(one => one.TrackingType));

        var withoutDraft = new PaxLocalNotificationGenerator(
            zones, null!, _practice.Get<InvestigationSystem>(), _practice.World).GenerateNotifications();
        Assert.Equal("The builders are done", Assert.Single(withoutDraft).Title);
        Assert.Single(_practice.Problems);
    }

    [Theory]
    [InlineData(3, 8, 5)]
    [InlineData(8, 8, 5)]
    [InlineData(22, 22, 5)]
    [InlineData(23, 8, 6)]
    public void Nobody_is_woken(int hour, int expectedHour, int expectedDay)
    {
        var date = new PendingNotification("", "", "", new DateTime(2026, 5, 5, hour, 40, 0)).Date;
        Assert.Equal(new DateTime(2026, 5, expectedDay, expectedHour, 40, 0), date);
    }

    private NotificationModel New(string name) => new(name, name, "", "paw", () => _opened.Add(name));
    private static Vector2 Middle(NotificationWidget banner) => banner.Object.Area!.ToScreen(banner.Object.Area!.Rect.Center);
}
