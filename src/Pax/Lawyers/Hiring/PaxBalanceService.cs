using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Lawyers;

/// <summary>Pays the lawyers, once a game hour. Nobody gets what isn't there, and nobody asks for it later.</summary>
public sealed class PaxBalanceService(LawyersSystem lawyers, CurrencyService currencies, IGlobalsSystem globals)
{
    private float _hourlyTimer;

    /// <summary>With the amount.</summary>
    public event Action<double>? SalariesPaid;

    public void Initialize() => _hourlyTimer = HourSeconds;

    public void Tick(float deltaTime)
    {
        _hourlyTimer -= deltaTime;
        if (_hourlyTimer > 0) return;
        _hourlyTimer = HourSeconds;
        Pay();
    }

    private float HourSeconds => globals.GetInt(SECONDS_PER_GAME_HOUR);

    private void Pay()
    {
        var salaries = 0f;
        foreach (var lawyer in lawyers.HiredLawyers) salaries += lawyer.GetSalary();
        var paid = Math.Min(salaries, currencies.MoneyController.GetAmount());
        currencies.MoneyController.SpendAmount(paid);
        SalariesPaid?.Invoke(paid);
    }
}
