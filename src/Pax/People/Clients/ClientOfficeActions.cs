using Pax.Engine;

namespace Torvane.Pax.People;

public enum eSelectMethod { Random, First, ShortestQueue }

/// <summary>Notes an office for his case, built or not, for whatever comes next in the graph.</summary>
public sealed class ClientFindAvailableOffice : PaxPeopleFsmBaseAction
{
    [Inject] private readonly SeasonProceduresFeature _procedures = null!;

    public eSelectMethod selectMethod;
    public Variable<string> storeZoneId = "";
    public GraphEvent? onZoneNotFoundEvent;

    protected override void OnEnter()
    {
        var offices = _procedures.FindAvailableOffices((ClientController)Person);
        if (offices.Count == 0) SendEvent(onZoneNotFoundEvent);
        else storeZoneId.Value = Choose(offices).Id;
        Finish();
    }

    private OfficeRoomController Choose(List<OfficeRoomController> offices) => selectMethod switch
    {
        eSelectMethod.First => offices[0],
        eSelectMethod.ShortestQueue => offices.OrderBy(office => office.Queue.Length).ThenBy(office => office.HasClient).First(),
        _ => World.Random.Pick(offices),
    };
}

/// <summary>Into the line from where he stands.</summary>
public sealed class ClientEnterOfficeQueue : PaxPeopleFsmBaseAction
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;

    public Variable<string> officeId = "";
    public GraphEvent? onQueueFailedEvent, onQueueSuccessEvent;

    protected override void OnEnter()
    {
        SendEvent(TryEnter() ? onQueueSuccessEvent : onQueueFailedEvent);
        Finish();
    }

    private bool TryEnter()
    {
        if (_zonesSystem.Find(officeId.Value) is not OfficeRoomController { Queue: { IsOpen: true, IsFull: false } queue } office) return false;
        Person.AssociatedZone.AssociateZone(office, callAssociateEvent: true);
        if (queue.TryToEnqueue(Person.Queue)) return true;
        Person.AssociatedZone.FreeZone();
        return false;
    }
}

/// <summary>To the corner of the reception from where people go on to the offices.</summary>
public sealed class ClientMoveToOfficeHallEntry : PeopleMoveToAssociatedZoneSlot
{
    public ClientMoveToOfficeHallEntry() => slotType = eSlotType.ConsultationEntry;

    protected override string GetZoneId() => PaxZonesConstants.RECEPTION_ID;
}

/// <summary>Nobody is ever that badly off.</summary>
public sealed class ClientShouldGoToICU : PaxPeopleFsmBaseAction
{
    protected override void OnEnter() => Tell(PeopleEvents.NO);
}
