using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Lawyers;

/// <summary>
/// Pays the wages of all lawyers once per game hour. If there isn't enough money, it pays what there is, and the missing amount is never paid.
/// </summary>
public sealed class PaxBalanceService(LawyersSystem lawyers, CurrencyService currencies, IGlobalsSystem globals)
{
    private float _secondsUntilPayday;

    /// <summary>Raised after each payday, with the number of coins that were paid.</summary>
    public event Action<double>? SalariesPaid;

    public void Initialize() => _secondsUntilPayday = SecondsPerGameHour;

    public void Tick(float deltaTime)
    {
        _secondsUntilPayday -= deltaTime;
        if (_secondsUntilPayday > 0) return;
        _secondsUntilPayday = SecondsPerGameHour;
        PaySalaries();
    }

    private float SecondsPerGameHour => globals.GetInt(SECONDS_PER_GAME_HOUR);

    private void PaySalaries()
    {
        var salaries = 0f;
        foreach (var lawyer in lawyers.HiredLawyers) salaries += lawyer.GetSalary();
        var paid = Math.Min(salaries, currencies.MoneyController.GetAmount());
        currencies.MoneyController.SpendAmount(paid);
        SalariesPaid?.Invoke(paid);
    }
}
