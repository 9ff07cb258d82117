using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Lawyers;

/// <summary>
/// Pays the wages of all lawyers once per game hour. If there isn't enough money, it pays what there is, and the missing amount is never paid.
/// </summary>
public sealed class PaxBalanceService(LawyersSystem lawyers, CurrencyService currencies, IGlobalsSystem globals)
{
    private float _hourlyTimer;

    /// <summary>Raised after each payday, with the number of coins that were paid.</summary>
    public event Action<double>? SalariesPaid;

    public void Initialize() => _hourlyTimer = HourSeconds;

    public void Tick(float deltaTime)
    {
        _hourlyTimer -= deltaTime;
        if (_hourlyTimer > 0) return;
        _hourlyTimer = HourSeconds;
        PaySalaries();
    }

    private float HourSeconds => globals.GetInt(SECONDS_PER_GAME_HOUR);

    private void PaySalaries()
    {
        var salaries = 0f;
        foreach (var lawyer in lawyers.HiredLawyers) salaries += lawyer.GetSalary();
        var paid = Math.Min(salaries, currencies.MoneyController.GetAmount());
        currencies.MoneyController.SpendAmount(paid);
        SalariesPaid?.Invoke(paid);
    }
}
