namespace Torvane.Pax.GameUi;

/// <summary>
/// Counts alerts and remembers whether there were any, so that a button which hides this one behind it can show a badge, too.
/// </summary>
public abstract class ButtonAlertCalculator : IAlertsCalculator
{
    public bool IsShowingAlerts { get; private set; }

    public int CalculateNumberOfAlerts()
    {
        var count = Count();
        IsShowingAlerts = count > 0;
        return count;
    }

    protected abstract int Count();
}

/// <summary>Counts 1 if any of the buttons that this button hides has an alert, else 0.</summary>
public sealed class HomeButtonAlertCalculator(IReadOnlyList<IAlertsCalculator> alertsContained) : ButtonAlertCalculator
{
    protected override int Count() => alertsContained.Any(calculator => calculator.IsShowingAlerts) ? 1 : 0;
}
