namespace Torvane.Pax.GameUi;

/// <summary>For a button that may hide behind another one, which then has a badge as long as this one would have one.</summary>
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

/// <summary>Any of the buttons behind this one has a badge.</summary>
public sealed class HomeButtonAlertCalculator(IReadOnlyList<IAlertsCalculator> alertsContained) : ButtonAlertCalculator
{
    protected override int Count() => alertsContained.Any(calculator => calculator.IsShowingAlerts) ? 1 : 0;
}
