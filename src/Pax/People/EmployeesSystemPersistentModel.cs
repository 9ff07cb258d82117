namespace Torvane.Pax.People;

/// <summary>The staff, as it is saved.</summary>
public sealed class EmployeesSystemPersistentModel;
