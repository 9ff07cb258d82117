namespace Torvane.Pax.Game;

/// <summary>A desk where one piece of research is done at a time.</summary>
public sealed class CubicleController(PaxZoneModel model) : PaxEmployeeZoneController(model)
{
    public const string INVESTIGATION_STARTED_EVENT = "INVESTIGATION_STARTED",
        INVESTIGATION_FINISHED_EVENT = "INVESTIGATION_FINISHED";

    public TimedJobController? Investigation { get; private set; }
    public bool IsFree => Investigation is null;

    public void SetInvestigation(TimedJobController job)
    {
        Investigation = job;
        Employee.AssociatedEmployee?.SendEvent(INVESTIGATION_STARTED_EVENT);
    }

    public void RemoveInvestigation()
    {
        Investigation = null;
        Employee.AssociatedEmployee?.SendEvent(INVESTIGATION_FINISHED_EVENT);
    }

    /// <summary>Without its furniture.</summary>
    protected override PaxZonePersistentModel GeneratePersistentModel() => new();
}
