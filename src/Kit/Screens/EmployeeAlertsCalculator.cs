namespace Torvane.Pax.GameUi;

/// <summary>Rooms without their worker.</summary>
public sealed class EmployeeAlertsCalculator(UIEmployeesAdapter employees) : IAlertsCalculator
{
    public int CalculateNumberOfAlerts() => employees.GetMaxEmployeesTotal() - employees.GetEmployeesHiredTotal();
}
