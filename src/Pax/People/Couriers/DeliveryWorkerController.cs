using Pax.Engine;
using Torvane.Globals;

namespace Torvane.Pax.People;

/// <summary>Brings papers from the shelves to whoever needs them. What he carries lies in the storage of his booth.</summary>
public sealed class DeliveryWorkerController : EmployeeController
{
    [Inject] private readonly IZonesSystem _zonesSystem = null!;
    [Inject] private readonly EmployeesSystem _employeesSystem = null!;
    [Inject] private readonly PaxBonusesService _bonusesService = null!;
    [Inject] private readonly PaxStatisticsService _statisticsService = null!;
    [Inject] private readonly IGlobalsSystem _globals = null!;

    public DeliveryAssignmentSubController AssignmentSubController { get; private set; } = null!;

    private PaxZoneController? Booth => AssociatedZone.AssociatedZone as PaxZoneController;
    public ZoneStorageSubController? AssociatedZoneStorage => Booth?.Storage;
    public bool HasPendingAssignment =>
        AssignmentSubController.HasPendingDocumentsToRetrieve || AssignmentSubController.HasPendingDocumentsToDeliver;

    public void CreateAssignment() => AssignmentSubController.TryAssign();

    /// <summary>Everything he needs from the shelf that he stands at. He may take on more while he is there.</summary>
    public void GetDocumentsFromStorage(Action whenDone)
    {
        if (AssignmentSubController.NextStorage is not { } shelf || Booth is not { } booth)
        {
            whenDone();
            return;
        }
        AssignmentSubController.TryAssign();
        var document = shelf.DocumentId;
        var amount = shelf.RemoveMaxElementsPossible(document, Math.Min(booth.Storage.StillAvailable, AssignmentSubController.GetAmountRequested(document)));
        if (amount == 0)
        {
            AssignmentSubController.ForgetMissing(document);
            whenDone();
            return;
        }
        booth.Storage.TryAddElement(document, amount);
        AssignmentSubController.OnDocumentsCollected(document, amount);
        booth.StorageBubbles.GrabDocumentsSequence(document, shelf.View?.DocumentsPoint.Position ?? default, PaxZoneController.DefaultBubble, () =>
        {
            ShowLoad();
            whenDone();
        });
    }

    /// <summary>All that is meant for this room, one paper after the other. However it goes, his machine hears of the end.</summary>
    public void GiveDocumentsToZone()
    {
        var requester = AssignmentSubController.NextRequester;
        if (requester is PaxZoneController zone && Booth is { } booth)
            foreach (var (document, planned) in AssignmentSubController.GetDocumentsForZone(requester.Id))
            {
                AssignmentSubController.OnDocumentsDelivered(requester.Id, document, planned);
                var removed = booth.Storage.RemoveMaxElementsPossible(document, planned);
                if (removed == 0) continue;
                var before = zone.Storage.GetTotalStoredElementsOfType(document);
                zone.Storage.TryAddElement(document, removed);
                var accepted = zone.Storage.GetTotalStoredElementsOfType(document) - before;
                if (accepted < removed) booth.Storage.TryAddElement(document, removed - accepted);
                if (accepted == 0) continue;
                _statisticsService.OnElementDelivered(document, accepted);
                booth.StorageBubbles.DeliverDocumentsSequence(document, zone.View?.DocumentsPoint.Position ?? default, PaxZoneController.DefaultBubble);
            }
        ShowLoad();
        World.Tweens.Sequence(View).Interval(0.5f).Append(() => SendEvent(PeopleEvents.DELIVERY_FINISHED));
    }

    /// <summary>What nobody wants any more goes back to where it came from.</summary>
    public void ReturnDocumentsToStorages()
    {
        if (AssociatedZoneStorage is { } load)
            foreach (var (document, amount) in load.Elements.ToList())
                _zonesSystem.All<GeneratorZoneController>().Find(shelf => shelf.DocumentId == document)?.TryAddElement(document, amount);
        AssociatedZoneStorage?.RemoveAllElements();
        AssignmentSubController.ClearAssignedDeliveries();
        ShowLoad();
    }

    public void UpdateSpeed()
    {
        if (View is not { } view) return;
        var speed = _globals.GetFloat(paxModel.temporary
            ? MiradorGlobalsConstants.FLASH_DELIVERY_BASE_SPEED : MiradorGlobalsConstants.DELIVERY_BASE_SPEED);
        var factor = Booth is { } booth
            ? (1 + _bonusesService.GetWorkSpeedBonus(booth.model.id)) * _bonusesService.GetWorkSpeedGlobalMultiplier(booth.model.id) : 1;
        (view.Speed, view.RotationSpeed) = (speed * factor, view.BaseRotationSpeed * factor);
    }

    public override void Fired() => ReturnDocumentsToStorages();

    protected override void InitializeInternal()
    {
        base.InitializeInternal();
        AssignmentSubController = new DeliveryAssignmentSubController(this, _zonesSystem, _employeesSystem);
    }

    protected override void SpawnInWorldInternal()
    {
        base.SpawnInWorldInternal();
        UpdateSpeed();
    }

    /// <summary>Over his head, and in his hands.</summary>
    private void ShowLoad()
    {
        Booth?.StorageBubbles.Refresh();
        View?.Animator?.Set(PeopleClips.HasLoad, AssociatedZoneStorage is { IsEmpty: false });
    }
}
