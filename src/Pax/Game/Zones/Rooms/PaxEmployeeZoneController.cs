namespace Torvane.Pax.Game;

/// <summary>A room where one of the staff works. Somebody is hired as soon as it stands.</summary>
public class PaxEmployeeZoneController(PaxZoneModel model) : BaseRoomController(model)
{
    public PaxZoneEmployeeSubController Employee { get; private set; } = null!;

    public override void Initialize()
    {
        base.Initialize();
        Employee = new PaxZoneEmployeeSubController(this);
        _services.Fill(Employee);
    }

    /// <summary>Each time while it has nobody: who was let go is replaced.</summary>
    protected override void RefreshZoneLogicInternal()
    {
        base.RefreshZoneLogicInternal();
        Hierarchy.ParentZone?.RefreshZoneLogic();
        if (IsBuilt && Employee.AssociatedEmployee is null
            && model.template.zoneType != PaxZonesConstants.EMERGENCIES_PARKING_SPOT_TYPE) Employee.HireEmployee();
    }
}
