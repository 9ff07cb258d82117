using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>Where somebody else has asked the person to go.</summary>
public sealed class PeopleMoveToRequestedSlot : PeopleMoveToAssociatedZoneSlot
{
    private PeopleMoveRequest? Request => Person.Requests.TargetRequest as PeopleMoveRequest;

    protected override string GetZoneId() => Request?.zoneId ?? "";
    protected override int? GetSlotId() => Request?.slotId ?? -1;
}

public sealed class PeopleTeleportToRequestedSlot : PeopleTeleportToAssociatedZoneSlot
{
    private PeopleTeleportRequest? Request => Person.Requests.TargetRequest as PeopleTeleportRequest;

    protected override string GetZoneId() => Request?.zoneId ?? "";
    protected override int? GetSlotId() => Request?.slotId ?? -1;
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
