using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>Starts a walk to the slot to which another person has asked this one to come.</summary>
public sealed class PeopleMoveToRequestedSlot : PeopleMoveToAssociatedZoneSlot
{
    private const int NoSlot = -1;

    private PeopleMoveRequest? Request => Person.Requests.TargetRequest as PeopleMoveRequest;

    protected override string GetZoneId() => Request?.zoneId ?? "";
    protected override int? GetSlotId() => Request?.slotId ?? NoSlot;
}

/// <summary>Places a person at the slot to which another person has asked him to come.</summary>
public sealed class PeopleTeleportToRequestedSlot : PeopleTeleportToAssociatedZoneSlot
{
    private const int NoSlot = -1;

    private PeopleTeleportRequest? Request => Person.Requests.TargetRequest as PeopleTeleportRequest;

    protected override string GetZoneId() => Request?.zoneId ?? "";
    protected override int? GetSlotId() => Request?.slotId ?? NoSlot;
}

public sealed class PeopleCancelRequest : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        Person.Requests.CancelRequest();
        Finish();
    }
}

public sealed class PeopleHasActiveRequest : PaxPeopleFsmBaseAction
{
    public GraphEvent? yesEvent, noEvent;

    protected override void OnEnter() => SendEvent(Person.Requests.IsRequestActive ? yesEvent : noEvent);
}
