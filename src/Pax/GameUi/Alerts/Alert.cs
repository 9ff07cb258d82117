using System.Globalization;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Counts what can be done behind a button.</summary>
public interface IAlertsCalculator
{
    /// <summary>As it last counted. A button that others hide behind goes by it.</summary>
    bool IsShowingAlerts => false;
    int CalculateNumberOfAlerts();

    /// <summary>On a green badge in place of the number: the same sign waits behind the button.</summary>
    string? Icon => null;
}

/// <summary>A button's badge: how much can be done there, and nothing while there is nothing.</summary>
public class Alert(Badge badge, IAlertsCalculator calculator)
{
    private const int Most = 9;

    public IAlertsCalculator Calculator => calculator;
    public bool IsVisible => badge.Object.ActiveSelf;

    public void Refresh()
    {
        var count = 0;
        try { count = calculator.CalculateNumberOfAlerts(); }
        catch (Exception exception) { badge.World.Log.ErrorOnce(exception, calculator.GetType().Name); }
        if (calculator.Icon is { } icon) badge.ShowIcon(count > 0 ? icon : "");
        else badge.Text = count > 0 ? TextOf(count) : "";
    }

    protected virtual string TextOf(int count) => count > Most ? $"+{Most}" : count.ToString(CultureInfo.InvariantCulture);
}

/// <summary>Only tells that there is something.</summary>
public sealed class ButtonAlert(Badge badge, IAlertsCalculator calculator) : Alert(badge, calculator)
{
    protected override string TextOf(int count) => "!";
}
