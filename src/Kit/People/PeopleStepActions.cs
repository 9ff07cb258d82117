using System.Collections;
using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>Only what is seen of somebody: their machine goes on.</summary>
public sealed class SetViewVisibility(bool value) : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        if (value) Person.View?.Show();
        else Person.View?.Hide();
        Finish();
    }
}

/// <summary>From their place to the one that it depends on, as from a desk to the chair before it; else they stay.</summary>
public sealed class PeopleTeleportToAssociatedSlot : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        if (Person.Slot.CurrentLockedSlot is { view: { } own } slot)
        {
            var target = own.SlotDependency ?? own;
            Person.Navigation?.Teleport(target.Position, target.Rotation);
            Person.Slot.FreeCurrentSlot();
            Person.Slot.LockSlot(slot.ownerZone.Slots.FindSlot(target) ?? slot);
        }
        else Fail("there is no place to go on from");
        Finish();
    }
}

/// <summary>As soon as, and for as long as, everybody whom the work at this place needs is there.</summary>
public sealed class CheckSlotDependency : PaxPeopleFsmBaseAction
{
    protected override void OnTick(float seconds)
    {
        if (Person.Slot.CurrentLockedSlot is { CanStartUsing: true }) Tell(PeopleEvents.YES);
    }
}

/// <summary>Walks to the end of a line and joins it. Where there is no room in it, nobody sets off.</summary>
public abstract class PeopleEnterQueueBase : PaxPeopleFsmBaseAction
{
    [Inject] protected readonly IZonesSystem _zonesSystem = null!;

    public GraphEvent? onQueueFailedEvent, onQueueSuccessEvent;

    protected abstract PaxZoneController? FindZone();

    protected override void OnEnter()
    {
        if (FindZone() is { } zone && (zone as IQueueZone)?.GetZoneQueueSubController() is { IsOpen: true, IsFull: false })
            RunRoutine(Enter(new PersonWaitQueue(Person, zone)));
        else SendEvent(onQueueFailedEvent);
    }

    private IEnumerator Enter(PersonWaitQueue wait)
    {
        yield return wait.Execute();
        SendEvent(wait.HasSucceeded ? onQueueSuccessEvent : onQueueFailedEvent);
    }
}

public sealed class PeopleEnterOfficeQueue : PeopleEnterQueueBase
{
    public Variable<string> officeId = "";

    protected override PaxZoneController? FindZone() => _zonesSystem.Find(officeId.Value) as OfficeRoomController;
}

public sealed class PeopleEnterReceptionQueue : PeopleEnterQueueBase
{
    protected override PaxZoneController? FindZone() => _zonesSystem.All<ReceptionController>().FirstOrDefault();
}

/// <summary>Work in any zone, as long as it takes there.</summary>
public sealed class PeopleStartZoneJob : PaxPeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    public Variable<string> zoneId = "";

    protected override void OnEnter()
    {
        if (_zonesSystem.Find(zoneId.Value) is { } zone && Person.ZoneTimedJob is { } listener)
            zone.TimedJobs.CreateJob(listener).Start();
        else Fail("there is no zone to work in");
        Finish();
    }
}

/// <summary>Tells whoever works in the person's zone.</summary>
public sealed class PeopleSendEventToAssociatedZoneEmployee : PaxPeopleFsmBaseAction
{
    public Variable<string> eventToSend = "";

    protected override void OnEnter()
    {
        (Person.AssociatedZone.AssociatedZone as PaxEmployeeZoneController)?.Employee.AssociatedEmployee?
            .SendEvent(eventToSend.Value);
        Finish();
    }
}

/// <summary>That counter looks after the person from now on.</summary>
public sealed class PeopleSetAsReceptionBoothClient : PaxPeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    public Variable<string> boothId = "";

    protected override void OnEnter()
    {
        if (_zonesSystem.Find(boothId.Value) is ReceptionBoothController booth) booth.AssociateClient(Person);
        else Fail("there is no such counter");
        Finish();
    }
}

public sealed class IsShelterClient : PaxPeopleFsmBaseAction
{
    public GraphEvent? yesEvent, noEvent;

    protected override void OnEnter()
    {
        SendEvent(Person is ClientController { ClientModel.ShelterPetID: not null } ? yesEvent : noEvent);
        Finish();
    }
}
