using Pax.Engine;

namespace Torvane.Pax.People;

public sealed class PeopleTeleportToCurrentSlot : PaxPeopleFsmBaseAction
{
    public GraphEvent? slotNotFoundEvent;

    protected override void OnEnter()
    {
        if (Person.Slot.CurrentLockedSlot?.view is { } view) Person.Navigation?.Teleport(view.Position, view.Rotation);
        else SendEvent(slotNotFoundEvent);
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

/// <summary>The place knows that its person is there, so work at others that depend on it can begin.</summary>
public sealed class PeopleReachCurrentSlot : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        if (Person.Slot.CurrentLockedSlot is { } slot) slot.OnPersonReachesSlot();
        else World.Log.Error("Unable to reach slot");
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

/// <summary>To the corner of the reception from where people go on to the offices.</summary>
public sealed class ClientMoveToOfficeHallEntry : PeopleMoveToAssociatedZoneSlot
{
    public ClientMoveToOfficeHallEntry() => slotType = eSlotType.ConsultationEntry;

    protected override string GetZoneId() => PaxZonesConstants.RECEPTION_ID;
}

/// <summary>They like to be near the money.</summary>
public sealed class ManagerTeleportToRandomSlot : PeopleTeleportToAssociatedZoneSlot
{
    public eSlotType[] extraTypes = [];

    protected override string GetZoneId() => PaxZonesConstants.VAULT_ID;
    protected override bool Fits(SlotController slot) => ManagerMoveToRandomSlot.IsForHelper(Person, slot, extraTypes);
}
