namespace Torvane.Pax.People;

/// <summary>The one zone that somebody belongs to: where they work, wait or are served.</summary>
public sealed class PeopleAssociatedZoneSubController(PaxPeopleController person)
{
    public ZoneController? AssociatedZone { get; private set; }
    public bool HasZone => AssociatedZone is not null;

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
