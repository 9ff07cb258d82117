namespace Torvane.Pax.Game;

/// <summary>A desk at which one employee does one piece of research at a time. No zone in this game's tables uses it.</summary>
public sealed class CubicleController(PaxZoneModel model) : PaxEmployeeZoneController(model)
{
    public TimedJobController? Investigation { get; private set; }
    public bool IsFree => Investigation is null;

    public void SetInvestigation(TimedJobController job)
    {
        Investigation = job;
        Employee.AssociatedEmployee?.SendEvent(PeopleEvents.INVESTIGATION_STARTED);
    }

    public void RemoveInvestigation()
    {
        Investigation = null;
        Employee.AssociatedEmployee?.SendEvent(PeopleEvents.INVESTIGATION_FINISHED);
    }

    /// <summary>Creates a record without furniture, since a cubicle has none.</summary>
    protected override PaxZonePersistentModel GeneratePersistentModel() => new();
}
