namespace Torvane.Pax.GameUi;

/// <summary>For a button that may hide behind another one.</summary>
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

/// <summary>Something can be built or raised, and a team is free.</summary>
public sealed class BuildingsButtonAlertCalculator(UIZonesAdapter zones) : ButtonAlertCalculator
{
    protected override int Count() => zones.GetBuildingCategoryAlerts();
}

public sealed class BuildingCategoryButtonAlertCalculator(UIZonesAdapter zones, string category) : ButtonAlertCalculator
{
    protected override int Count() => zones.GetBuildingCategoryAlerts(category);
}

/// <summary>What can be found out now, if somebody is free to do it.</summary>
public sealed class InvestigationAlertsCalculator(InvestigationSystem research) : ButtonAlertCalculator
{
    protected override int Count() =>
        research.AreFreeInvestigators ? research.Investigations.Count(research.CanBeInvestigated) : 0;
}

/// <summary>Only what nobody knows anything of yet.</summary>
public sealed class InvestigationTabAlertsCalculator(InvestigationSystem research) : IAlertsCalculator
{
    public int CalculateNumberOfAlerts() => !research.AreFreeInvestigators ? 0
        : research.Investigations.Count(trail => !trail.IsUnlocked && research.CanBeInvestigated(trail));
}

/// <summary>Rooms without their worker.</summary>
public sealed class EmployeeAlertsCalculator(UIEmployeesAdapter employees) : IAlertsCalculator
{
    public int CalculateNumberOfAlerts() => employees.GetMaxEmployeesTotal() - employees.GetEmployeesHiredTotal();
}

/// <summary>Any of the buttons behind this one has a badge.</summary>
public sealed class HomeButtonAlertCalculator(IReadOnlyList<IAlertsCalculator> alertsContained) : ButtonAlertCalculator
{
    protected override int Count() => alertsContained.Any(calculator => calculator.IsShowingAlerts) ? 1 : 0;
}
