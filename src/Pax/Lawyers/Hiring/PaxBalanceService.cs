using Torvane.UI;

namespace Torvane.Pax.Lawyers;

/// <summary>Pays the lawyers, once a game hour. Nobody gets what isn't there, and nobody asks for it later.</summary>
public sealed class PaxBalanceService(
    LawyersSystem lawyers, CurrencyService currencies, IGlobalsSystem globals, ITutorialsSystem guides)
{
    private float _hourlyTimer;

    /// <summary>With the amount.</summary>
    public event Action<double>? SalariesPaid;

    public void Initialize() => _hourlyTimer = HourSeconds;

    /// <summary>No hour passes while a guide leads the player: until its end he may not even be able to give her an office.</summary>
    public void Tick(float deltaTime)
    {
        if (guides.IsAnyTutorialRunning) return;
        _hourlyTimer -= deltaTime;
        if (_hourlyTimer > 0) return;
        _hourlyTimer = HourSeconds;
        Pay();
    }

    private float HourSeconds => globals.GetInt(MiradorGlobalsConstants.SECONDS_PER_GAME_HOUR);

    private void Pay()
    {
        var salaries = 0f;
        foreach (var lawyer in lawyers.HiredLawyers) salaries += lawyer.GetSalary();
        var paid = Math.Min(salaries, currencies.MoneyController.GetAmount());
        currencies.MoneyController.SpendAmount(paid);
        SalariesPaid?.Invoke(paid);
    }
}
