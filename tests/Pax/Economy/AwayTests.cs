using Pax.Engine;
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
