using Pax.Engine;
using Torvane.People.Primary;

namespace Torvane.Pax.People;

/// <summary>
/// Somebody asks somebody else for something. In this game lawyers ask their clients for a reaction, and nobody for the rest.
/// </summary>
public abstract record PeopleRequest(int id, int owner, int target, string EventName);

public sealed record PeopleMoveRequest(int id, int owner, int target, string zoneId, int slotId)
    : PeopleRequest(id, owner, target, PeopleEvents.REQUEST_MOVE_SLOT);

public sealed record PeopleTeleportRequest(int id, int owner, int target, string zoneId, int slotId)
    : PeopleRequest(id, owner, target, PeopleEvents.REQUEST_TELEPORT_SLOT);

public sealed record PeopleAnimationRequest(int id, int owner, int target, string stateName, bool oneShot)
    : PeopleRequest(id, owner, target, PeopleEvents.REQUEST_ANIMATION);

/// <summary>All requests that are not yet answered. Both sides hear of the end.</summary>
public sealed class PeopleRequestsService(IPeopleSystem people)
{
    private readonly Dictionary<int, PeopleRequest> _active = [];
    private int _lastId;

    public bool IsRequestActive(int requestId) => _active.ContainsKey(requestId);

    public bool TrySend(Func<int, PeopleRequest> create)
    {
        var request = create(++_lastId);
        if (Find(request.owner) is not { } owner || Find(request.target) is not { } target) return false;
        _active.Add(request.id, request);
        owner.Requests.OnRequestStarted(request.id);
        target.Requests.OnRequestStarted(request.id);
        target.Requests.SetTargetRequest(request);
        return true;
    }

    public bool TryCompleteRequest(int requestId) => TryEnd(requestId, PeopleEvents.REQUEST_COMPLETED);
    public bool TryCancelRequest(int requestId) => TryEnd(requestId, PeopleEvents.REQUEST_CANCELED);

    public void CancelAllRequests() => Cancel(_ => true);

    /// <summary>Whoever is gone answers nobody, also not what was asked before the last request.</summary>
    public void CancelRequestsOf(int person) => Cancel(request => request.owner == person || request.target == person);

    private void Cancel(Predicate<PeopleRequest> isMeant)
    {
        foreach (var request in _active.Values.Where(request => isMeant(request)).ToList()) TryCancelRequest(request.id);
    }

    private bool TryEnd(int requestId, string eventName)
    {
        if (!_active.Remove(requestId, out var request)) return false;
        Find(request.owner)?.Requests.OnRequestEnded(requestId, eventName);
        Find(request.target)?.Requests.OnRequestEnded(requestId, eventName);
        return true;
    }

    private PaxPeopleController? Find(int id) => people.Find(id) as PaxPeopleController;
}

/// <summary>What somebody has asked for, or is asked for.</summary>
public sealed class PeopleRequestsSubController(PaxPeopleController person, PeopleRequestsService service)
{
    public int currentRequestId { get; private set; }

    /// <summary>What was asked of this person last.</summary>
    public PeopleRequest? TargetRequest { get; private set; }
    public bool IsRequestActive => service.IsRequestActive(currentRequestId);

    public void CompleteRequest() => service.TryCompleteRequest(currentRequestId);
    public void CancelRequest() => service.TryCancelRequest(currentRequestId);

    /// <summary>One of the free places of that kind, drawn by chance.</summary>
    public bool TrySendMoveRequest(int targetId, ZoneController zone, eSlotType slotType, bool shouldBeFree)
    {
        if (zone.Slots.GetRandomSlot(slot => slot.Type == (int)slotType && (slot.IsFree || !shouldBeFree)) is not { } place)
            return false;
        CancelRequest();
        return service.TrySend(id => new PeopleMoveRequest(id, person.model.id, targetId, zone.model.id, place.model.id));
    }

    public void Dispose()
    {
        currentRequestId = 0;
        TargetRequest = null;
        service.CancelRequestsOf(person.model.id);
    }

    internal void OnRequestStarted(int requestId) => currentRequestId = requestId;

    internal void SetTargetRequest(PeopleRequest request)
    {
        TargetRequest = request;
        person.SendEvent(request.EventName);
    }

    internal void OnRequestEnded(int requestId, string eventName)
    {
        if (requestId != currentRequestId) return;
        currentRequestId = 0;
        TargetRequest = null;
        person.SendEvent(eventName);
    }
}
