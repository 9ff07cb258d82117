using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>Into the shortest line for emergencies, where somebody works. If she leaves, he looks for another one.</summary>
public sealed class EnterEmergencyQueue : PaxPeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    /// <summary>None when nobody there takes one more.</summary>
    public static OfficeRoomController? FindOffice(IZonesSystem zones) => zones.All<OfficeRoomController>()
        .Where(office => office is { IsBuilt: true, IsLawyerAvailable: true, EmergencyQueue: { IsOpen: true, IsFull: false } })
        .OrderBy(office => office.EmergencyQueue.Length).ThenBy(office => office.HasClient).FirstOrDefault();

    protected override void OnEnter()
    {
        if (FindOffice(_zonesSystem) is not { } office)
        {
            Tell(PeopleEvents.NO_OFFICE);
            return;
        }
        Person.AssociatedZone.AssociateZone(office, callAssociateEvent: true);
        office.EmergencyQueue.TryToEnqueue((ClientController)Person);
    }

    protected override void OnTick(float seconds)
    {
        if (Person.AssociatedZone.AssociatedZone is not OfficeRoomController { IsLawyerAvailable: true })
            Tell(PeopleEvents.LAWYER_NOT_AVAILABLE);
    }
}

/// <summary>Lets a person hurry, or go on as fast as before.</summary>
public sealed class UpdateMovingSpeed : PaxPeopleFsmBaseAction
{
    public Variable<bool> setOriginalSpeed = false;
    public Variable<float> newSpeed = 0, originalSpeed = 0;

    protected override void OnEnter()
    {
        if (Person.View is { } view)
        {
            if (!setOriginalSpeed.Value) originalSpeed.Value = view.Speed;
            view.Speed = setOriginalSpeed.Value ? originalSpeed.Value : newSpeed.Value;
        }
        Finish();
    }
}
