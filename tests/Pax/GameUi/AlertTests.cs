using Pax.Engine;
using Pax.Tests.Game;
using Torvane.UI;

namespace Pax.Tests.GameUi;

public sealed class AlertTests : SceneTest
{
    [Theory]
    [InlineData(-1, "", "")]
    [InlineData(0, "", "")]
    [InlineData(9, "9", "!")]
    [InlineData(10, "+9", "!")]
    public void One_kind_of_badge_counts_alerts_up_to_nine_and_the_other_kind_shows_only_an_exclamation_mark(int count, string number, string sign)
    {
        Scene.Add<Canvas>();
        var ui = new Layout(Scene);
        var some = ui.Badge("5");
        var any = ui.Badge("5");
        new Alert(some, new Waiting(count)).Refresh();
        new ButtonAlert(any, new Waiting(count)).Refresh();
        Assert.Equal((number, sign), (some.Text, any.Text));
    }

    private sealed record Waiting(int Count) : IAlertsCalculator { public int CalculateNumberOfAlerts() => Count; }

    [Fact]
    public void The_badge_of_a_panels_button_is_based_on_the_last_counts_of_the_buttons_inside_the_panel()
    {
        using var practice = new Practice();
        practice.Do(() =>
        {
            practice.Stars = 150;
            practice.Money.AddAmount(practice.Money.Capacity);
            var rooms = new BuildingsButtonAlertCalculator(practice.Get<UIZonesAdapter>());
            var research = new InvestigationTabAlertsCalculator(practice.Get<InvestigationSystem>());
            var home = new HomeButtonAlertCalculator([research, rooms]);
            Assert.True(research.CalculateNumberOfAlerts() > 0);
            Assert.Equal(0, home.CalculateNumberOfAlerts());
            Assert.Equal((1, 1), (rooms.CalculateNumberOfAlerts(), home.CalculateNumberOfAlerts()));
            practice.Get<UIZonesAdapter>().LevelUpZone(practice.Office()); // The only team is busy.
            Assert.Equal((1, 0), (home.CalculateNumberOfAlerts(), rooms.CalculateNumberOfAlerts()));
            Assert.Equal(0, home.CalculateNumberOfAlerts());
        });
    }

    /// <summary>A build also needs a free team of builders, and research a free detective.</summary>
    [Fact]
    public void The_buttons_for_rooms_and_research_have_a_badge_only_while_a_build_or_research_can_be_started()
    {
        using var practice = new Practice();
        var office = practice.Room<PaxZoneController>("CONSULTATION_01");
        Assert.Equal("<sprite name=arrow-up>", TextOn("BuildingsButton"));
        practice.Do(() => practice.Get<UIZonesAdapter>().LevelUpZone(office));
        Assert.Equal("", TextOn("BuildingsButton"));
        practice.Do(office.Build.FinishBuildingProcess);
        Assert.Equal("<sprite name=arrow-up>", TextOn("BuildingsButton"));

        var research = practice.Get<InvestigationSystem>();
        practice.Do(() =>
        {
            practice.Stars = 150;
            practice.Money.AddAmount(practice.Money.Capacity);
        });
        Assert.Equal($"{research.Investigations.Count(research.CanBeInvestigated)}", TextOn("InvestigationsButton"));
        practice.Do(() => research.StartInvestigation(research.Investigations.First(research.CanBeInvestigated)));
        Assert.Equal("", TextOn("InvestigationsButton"));

        string TextOn(string button)
        {
            practice.World.Play(0.6);
            return practice.World.Scenes.FindObject(button)!.GetBelow<Badge>(includeInactive: true)!.Text;
        }
    }
}
