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

    protected override void DoStart()
    {
        var seconds = _away.CalculateRealTimeAway();
        if (seconds == 0)
        {
            Complete();
            return;
        }
        var result = _away.SimulateGame(seconds);
        if (seconds >= _globals.GetInt("SECONDS_TO_SIMULATE_OFFLINE"))
        {
            _welcomeMenu.Show(result, Complete);
            return;
        }
        _currencies.MoneyController.AddAmount(result.MoneyBalance);
        Complete();
    }
}
