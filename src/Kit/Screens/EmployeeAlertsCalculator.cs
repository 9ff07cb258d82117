namespace Torvane.Pax.GameUi;

/// <summary>Badge for the staff: the number of rooms that have no worker yet.</summary>
public sealed class EmployeeAlertsCalculator(UIEmployeesAdapter employees) : IAlertsCalculator
{
    public int CalculateNumberOfAlerts() => employees.GetMaxEmployeesTotal() - employees.GetEmployeesHiredTotal();
}
