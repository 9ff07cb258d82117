namespace Torvane.Pax.Game;

/// <summary>A desk where one piece of research is done at a time. No room of this game has one.</summary>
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

    /// <summary>Without its furniture.</summary>
    protected override PaxZonePersistentModel GeneratePersistentModel() => new();
}
