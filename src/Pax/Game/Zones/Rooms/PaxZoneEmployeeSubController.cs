using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>Who works in a room.</summary>
public sealed class PaxZoneEmployeeSubController(PaxEmployeeZoneController zone)
{
    [Inject] private readonly EmployeesSystem _employeesSystem = null!;

    public EmployeeController? AssociatedEmployee { get; private set; }

    public EmployeeController? HireEmployee() =>
        _employeesSystem.AreBack ? _employeesSystem.HireEmployee(zone.model.template.workerType, zone) : null;

    /// <summary>Whoever worked here before leaves.</summary>
    public void AssignEmployee(EmployeeController employee)
    {
        if (AssociatedEmployee is not null && AssociatedEmployee != employee) FireEmployee();
        AssociatedEmployee = employee;
        if (zone.StorageBubbles.BindToEmployee)
            zone.StorageBubbles.Bind(employee.AlertAnchor, PaxZoneController.DefaultBubble);
    }

    public void FireEmployee()
    {
        if (AssociatedEmployee is { } employee) _employeesSystem.FireEmployee(employee);
    }

    public void FreeEmployee() => AssociatedEmployee = null;
}
