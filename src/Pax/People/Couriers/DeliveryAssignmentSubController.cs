using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>
/// What one courier has promised to whom. He promises no more than he can carry, nothing that another one fetches already, and
/// whoever waits longest comes first.
/// </summary>
public sealed class DeliveryAssignmentSubController(
    DeliveryWorkerController courier, IZonesSystem zones, EmployeesSystem employees)
{
    /// <summary>How many of each paper he has promised, by the id of the room that needs them.</summary>
    private readonly Dictionary<string, Dictionary<string, int>> _assignedDeliveries = [];
    private readonly Dictionary<string, int> _pendingDocumentsToRetrieve = [];

    /// <summary>Fetched on this round: what is asked for now waits for the next one.</summary>
    private readonly HashSet<string> _retrievedDocuments = [];
    private List<DeliveryWorkerController> _others = [];

    public string? NextRequesterId { get; private set; }
    public bool HasPendingDocumentsToRetrieve => _pendingDocumentsToRetrieve.Count > 0;
    public bool HasPendingDocumentsToDeliver => _assignedDeliveries.Count > 0;

    public IDeliveryAssignmentRequester? NextRequester => zones.Find(NextRequesterId) as IDeliveryAssignmentRequester;

    /// <summary>The shelf to go to next.</summary>
    public GeneratorZoneController? NextStorage =>
        _pendingDocumentsToRetrieve.Keys.Select(FindShelf).FirstOrDefault(shelf => shelf is not null);

    public int GetAmountRequested(string documentId) => _pendingDocumentsToRetrieve.GetValueOrDefault(documentId);
    public int GetAmountDeliveredToZone(string requesterId, string documentId) =>
        _assignedDeliveries.GetValueOrDefault(requesterId)?.GetValueOrDefault(documentId) ?? 0;
    public IReadOnlyDictionary<string, int> GetDocumentsForZone(string requesterId) =>
        _assignedDeliveries.GetValueOrDefault(requesterId) is { } plan ? new Dictionary<string, int>(plan) : [];

    /// <summary>Promises rooms what they need, as long as he can carry more.</summary>
    public void TryAssign()
    {
        if (courier.AssociatedZoneStorage is not { } load) return;
        _others = employees.Find<DeliveryWorkerController>(other => other != courier, includeTemporaryWorkers: true);
        // The order is stable, so that the same practice goes the same way again.
        foreach (var requester in zones.All<PaxZoneController>().OfType<IDeliveryAssignmentRequester>()
            .Where(requester => requester is { IsBuilt: true, CanRequestDocuments: true })
            .OrderByDescending(requester => requester.TimeWaiting))
        {
            foreach (var (document, needed) in requester.GetNeededDocuments())
            {
                var room = load.Capacity - load.GetTotalStoredElements() - _pendingDocumentsToRetrieve.Values.Sum();
                if (room <= 0) return;
                if (!ShouldGoForDocument(document) || GetAmountDeliveredToZone(requester.Id, document) > 0) continue;
                var missing = needed - _others.Sum(other =>
                    other.AssignmentSubController.GetAmountDeliveredToZone(requester.Id, document));
                var amount = Math.Min(room, Math.Min(missing, AvailableOf(document)));
                if (amount > 0) AssignDelivery(requester.Id, document, amount);
            }
        }
    }

    /// <summary>The nearest of those whom something is promised to.</summary>
    public bool TryAssignNextZoneToGo()
    {
        var here = courier.View?.Position ?? default;
        NextRequesterId = _assignedDeliveries.Keys
            .OrderBy(id => zones.Find(id) is IDeliveryAssignmentRequester { Transform: { } room }
                ? (room.Position - here).LengthSquared() : float.MaxValue)
            .FirstOrDefault();
        return NextRequesterId is not null;
    }

    /// <summary>What the shelf didn't have stays to be fetched.</summary>
    public void OnDocumentsCollected(string documentId, int amount)
    {
        var remaining = GetAmountRequested(documentId) - amount;
        if (remaining > 0) _pendingDocumentsToRetrieve[documentId] = remaining;
        else
        {
            _pendingDocumentsToRetrieve.Remove(documentId);
            _retrievedDocuments.Add(documentId);
        }
        if (!HasPendingDocumentsToRetrieve) _retrievedDocuments.Clear();
    }

    public void OnDocumentsDelivered(string requesterId, string documentId, int amount)
    {
        if (_assignedDeliveries.GetValueOrDefault(requesterId) is not { } plan) return;
        plan[documentId] = plan.GetValueOrDefault(documentId) - amount;
        if (plan[documentId] <= 0) plan.Remove(documentId);
        if (plan.Count == 0) _assignedDeliveries.Remove(requesterId);
    }

    /// <summary>
    /// What a room needs no longer is off the plan. If that was all of it, whoever is on the way there turns round.
    /// </summary>
    public void RecheckRequirements(string requesterId)
    {
        if (zones.Find(requesterId) is not IDeliveryAssignmentRequester requester) return;
        var needed = requester.GetNeededDocuments();
        var plan = GetDocumentsForZone(requesterId);
        foreach (var (document, planned) in plan)
            OnDocumentsDelivered(requesterId, document, planned - Math.Min(planned, needed.GetValueOrDefault(document)));
        if (plan.Count > 0 && NextRequesterId == requesterId && !_assignedDeliveries.ContainsKey(requesterId))
            courier.SendEvent(PeopleEvents.FORCE_REASSIGN_OFFICE);
    }

    public void ClearAssignedDeliveries()
    {
        _retrievedDocuments.Clear();
        _pendingDocumentsToRetrieve.Clear();
        _assignedDeliveries.Clear();
        NextRequesterId = null;
    }

    private GeneratorZoneController? FindShelf(string documentId) =>
        zones.All<GeneratorZoneController>().Find(shelf => shelf.DocumentId == documentId);

    /// <summary>A booth may fetch only one kind of paper. If no shelf makes that one, it fetches all.</summary>
    private bool ShouldGoForDocument(string documentId)
    {
        if (_retrievedDocuments.Contains(documentId)) return false;
        var choice = (courier.AssociatedZone.AssociatedZone as DeliveryBoothController)?.DocumentsToRetrieve
            ?? eDocumentsToRetrieve.ALL;
        return choice == eDocumentsToRetrieve.ALL || documentId == choice.ToString()
            || !zones.All<GeneratorZoneController>().Exists(shelf => shelf.IsBuilt && shelf.DocumentId == choice.ToString());
    }

    /// <summary>What lies on the shelf, less what is promised already.</summary>
    private int AvailableOf(string documentId) => FindShelf(documentId) is not { } shelf ? 0
        : Math.Max(0, shelf.Storage.GetTotalStoredElementsOfType(documentId) - GetAmountRequested(documentId)
            - _others.Sum(other => other.AssignmentSubController.GetAmountRequested(documentId)));

    private void AssignDelivery(string requesterId, string documentId, int amount)
    {
        if (!_assignedDeliveries.TryGetValue(requesterId, out var plan)) plan = _assignedDeliveries[requesterId] = [];
        plan[documentId] = plan.GetValueOrDefault(documentId) + amount;
        _pendingDocumentsToRetrieve[documentId] = GetAmountRequested(documentId) + amount;
    }
}
