namespace Torvane.Pax.People;

/// <summary>Holds the zone that a person belongs to: where he works, waits or is served.</summary>
public sealed class PeopleAssociatedZoneSubController(PaxPeopleController person)
{
    public ZoneController? AssociatedZone { get; private set; }
    public bool HasZone => AssociatedZone is not null;

    /// <summary>Makes this the person's zone, in place of the previous one. Does nothing if it is null.</summary>
    public void AssociateZone(ZoneController? zone, bool callAssociateEvent)
    {
        if (zone is null) return;
        AssociatedZone = zone;
        person.paxModel.associatedZoneId = zone.model.id;
        person.Fsm?.SetGlobalString(PaxPeopleGraph.ASSOCIATED_ZONE_ID, zone.model.id);
        if (callAssociateEvent) person.SendEvent(PeopleEvents.ASSOCIATED_TO_ZONE);
    }

    public void FreeZone()
    {
        if (AssociatedZone is null) return;
        AssociatedZone = null;
        person.paxModel.associatedZoneId = "";
        person.Fsm?.SetString(PaxPeopleGraph.ASSOCIATED_ZONE_ID, "");
    }
}
