using Pax.Engine;
using Torvane.Core;
using Task = Torvane.Core.Task;

namespace Torvane.Pax.Economy;

/// <summary>Before the game plays: the practice catches up. After a long absence the player is greeted with what it earned.</summary>
public sealed class TaskSimulateOffline : Task
{
    [Inject] private readonly IAwayService _away = null!;
    [Inject] private readonly CurrencyService _currencies = null!;
    [Inject] private readonly IGlobalsSystem _globals = null!;
    [Inject] private readonly WelcomeMenuController _welcomeMenu = null!;
    [Inject] private readonly GameSystem _game = null!;

    protected override void DoStart()
    {
        var seconds = _away.CalculateRealTimeAway();
        if (seconds > 0 && seconds >= _globals.GetInt("SECONDS_TO_SIMULATE_OFFLINE"))
            _welcomeMenu.Show(_away.SimulateGame(seconds), () => CatchUp(seconds));
        else CatchUp(told: 0);
    }

    /// <summary>What the player isn't told of: a short absence, or how long he left his greeting open, since nothing moves behind it.</summary>
    private void CatchUp(int told)
    {
        if (!_game.IsInitialized) return; // The greeting goes with a game that ends: the next one tells of all that time.
        var seconds = _away.CalculateRealTimeAway() - told;
        if (seconds > 0) _currencies.MoneyController.AddAmount(_away.SimulateGame(seconds).MoneyBalance);
        Complete();
    }
}
