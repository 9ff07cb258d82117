using Pax.Engine;

namespace Torvane.Pax.Lawyers;

public sealed class LawyerCanStartJob : DoctorFsmBaseAction
{
    public GraphEvent? yes, no;

    protected override void OnEnter() => SendEvent(Office?.CanStartProcedure() == true ? yes : no);
}

public sealed class LawyerProcessClient : DoctorFsmBaseAction
{
    protected override void OnEnter()
    {
        Office?.ProcessClient();
        Finish();
    }
}

/// <summary>She asks her client for something. Whether he can do it or not, she goes on.</summary>
public abstract class LawyerRequestAction : DoctorFsmBaseAction
{
    [Inject] protected readonly PeopleRequestsService _requests = null!;

    public GraphEvent? clientNotFound;

    /// <summary>Answers with the event that says why not.</summary>
    protected abstract GraphEvent? Ask(OfficeRoomController office, ClientController client);

    protected sealed override void OnEnter()
    {
        SendEvent(Office is { Client: { } client } office ? Ask(office, client) : clientNotFound);
        Finish();
    }
}

public sealed class LawyerRequestClientMoveToOffice : LawyerRequestAction
{
    public GraphEvent? clientSlotNotFound;

    protected override GraphEvent? Ask(OfficeRoomController office, ClientController client) =>
        Doctor.Requests.TrySendMoveRequest(client.model.id, office, eSlotType.Client, shouldBeFree: true)
            ? null : clientSlotNotFound;
}

/// <summary>She takes a free place, and asks him to the one that it depends on.</summary>
public abstract class LawyerMeetClientAction : LawyerRequestAction
{
    public eSlotType slotType = eSlotType.TalkDoctor;

    /// <summary>Both are there at once.</summary>
    public bool isTeleport;
    public GraphEvent? noSlotAvailable, clientSlotNotFound;

    protected abstract SlotController Choose(List<SlotController> free, ClientController client);

    protected sealed override GraphEvent? Ask(OfficeRoomController office, ClientController client)
    {
        var free = office.Slots.FindSlots(slot => slot.IsFree && slot.Type == (int)slotType);
        if (free.Count == 0) return noSlotAvailable;
        var hers = Choose(free, client);
        if (hers.view?.SlotDependency is not { } chair || office.Slots.FindSlot(chair) is not { } his) return clientSlotNotFound;
        client.Fsm?.SetGlobalInt(PaxPeopleGraph.AssociatedLawyer, Doctor.model.id);
        Doctor.Requests.CancelRequest();
        _requests.TrySend(id => isTeleport
            ? new PeopleTeleportRequest(id, Doctor.model.id, client.model.id, office.Id, his.model.id)
            : new PeopleMoveRequest(id, Doctor.model.id, client.model.id, office.Id, his.model.id));
        Doctor.Slot.LockSlot(hers);
        if (isTeleport) Doctor.Navigation?.Teleport(hers.view.Position, hers.view.Rotation);
        else Doctor.Navigation?.MoveTo(hers.view.Position);
        return null;
    }
}

/// <summary>Where it is nearest to him.</summary>
public sealed class LawyerGoToGreetClient : LawyerMeetClientAction
{
    protected override SlotController Choose(List<SlotController> free, ClientController client) =>
        free.MinBy(slot => (slot.view!.Position - (client.View?.Position ?? default)).LengthSquared())!;
}

public sealed class LawyerRandomSlotMoveAndRequestClientMove : LawyerMeetClientAction
{
    protected override SlotController Choose(List<SlotController> free, ClientController client) => World.Random.Pick(free);
}
