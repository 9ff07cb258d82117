using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Game.Start;
using Torvane.Pax.Economy;
using Torvane.Pax.Game;
using Torvane.Pax.Lawyers;

namespace Pax.Tests.Economy;

public sealed class AwayTests
{
    [Fact]
    public void After_an_hour_away_the_practice_tells_what_it_earned_and_pays_it_once()
    {
        using var game = WithLawyer();
        var expected = Find<ITimeWarpService>(game).GetAmountOfMoneyGeneratedByTimeWarp(3600);
        Sleep(game, 3600);
        game.Until(() => game.Sees("WelcomeMenu")).Until(() => !game.Sees("SplashScreen"));
        Assert.False(game.IsPlaying);

        var money = Find<CurrencyService>(game).MoneyController;
        var before = money.GetAmount();
        game.Press("WelcomeMenuClose", 0.02);
        game.Press("WelcomeMenuClose");
        game.UntilPlaying();
        game.World.Play(2);
        Assert.InRange(money.GetAmount() - before, 1, money.Capacity);
        Assert.Equal(Math.Min(before + expected, money.Capacity), money.GetAmount(), expected * 0.01);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_short_absence_pays_without_a_word()
    {
        using var game = WithLawyer();
        var before = Find<CurrencyService>(game).MoneyController.GetAmount();
        Sleep(game, 240);
        game.Until(() => !game.IsPlaying).UntilPlaying();
        Assert.False(game.Sees("WelcomeMenu"));
        Assert.True(Find<CurrencyService>(game).MoneyController.GetAmount() > before);
    }

    [Fact]
    public void Boosts_run_out_before_the_income_is_estimated_and_research_and_builders_get_on()
    {
        using var practice = new Practice();
        var (away, office) = (practice.Find<IAwayService>(), practice.Office());
        practice.Hire();
        practice.Find<VideoProfitsService>().OnProfitVideoWatched();
        var boosted = practice.Find<ITimeWarpService>().GetAmountOfMoneyGeneratedByTimeWarp(600);
        var research = practice.Find<InvestigationSystem>().Find("EMP_DRAFT_ANALYSIS")!;
        research.LoadPersistentData(new InvestigationPersistentModel { inProgress = true, unlockTimeLeft = 100 });
        practice.Zone<PaxZoneController>("CONSULTATION_02").Build.LevelUp();

        Assert.Equal(boosted / 1.5, away.SimulateGame(600).MoneyBalance, 0.01);
        Assert.Equal(0, practice.Find<VideoProfitsService>().RemainingTime);
        Assert.Equal(1, research.Level);

        office.model.template.simulationMultiplier = 0;
        Assert.Equal(0, away.SimulateGame(600).MoneyBalance);
        Assert.True(practice.Office("CONSULTATION_02").IsBuilt);
    }

    private static PlayedGame WithLawyer()
    {
        var game = new PlayedGame().UntilPlaying();
        using (game.World.Loop.Enter())
        {
            var lawyers = Find<LawyersSystem>(game);
            var lawyer = lawyers.CreateLawyerForDraft("DRAFT")!;
            lawyers.AddLawyer(lawyer, ignoreCapacityLimit: true);
            lawyers.AssignLawyerToOffice(lawyer, Find<IZonesSystem>(game).All<OfficeRoomController>()[0]);
            Find<GameSystem>(game).SaveGame();
        }
        game.World.Play(1);
        return game;
    }

    private static void Sleep(PlayedGame game, double seconds)
    {
        game.World.SleepFor(seconds);
        game.World.Step(0.02f);
    }

    private static T Find<T>(PlayedGame game) where T : notnull => game.World.Scenes.Find("Game")!.Services!.Resolve<T>();
}
