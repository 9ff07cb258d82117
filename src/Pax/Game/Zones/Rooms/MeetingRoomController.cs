namespace Torvane.Pax.Game;

/// <summary>The senior partner's library. He belongs to the practice from the first day, long before it stands.</summary>
public sealed class MeetingRoomController(PaxZoneModel model) : PaxEmployeeZoneController(model)
{
    protected override void BindViewInternal(IZoneView view)
    {
        base.BindViewInternal(view);
        RefreshZoneLogic();
    }

    protected override void RefreshZoneLogicInternal()
    {
        base.RefreshZoneLogicInternal();
        if (Employee.AssociatedEmployee is null) Employee.HireEmployee();
    }
}

/// <summary>The travelling merchant's stall.</summary>
public sealed class TabbitZoneController(PaxZoneModel model) : PaxZoneController(model);

/// <summary>Builds it, when a game begins after she has come.</summary>
public interface ITabbitBuildZoneService
{
    bool ShouldBuildTabbitZone();
    void BuildTabbitZone();
}
