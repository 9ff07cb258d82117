using Pax.Engine;

namespace Torvane.Pax.Game;

/// <summary>A shelf where one kind of paper is made, kept, and fetched from.</summary>
public sealed class GeneratorZoneController(PaxZoneModel model) : PaxEmployeeZoneController(model), IPaxJobDurationZone
{
    [Inject] private readonly IZonesSystem _zones = null!;
    [Inject] private readonly SuppliesBoxSpawnService _boxes = null!;
    [Inject] private readonly PaxStatisticsService _statistics = null!;
    [Inject] private readonly WarehouseLooks _looks = null!;

    public bool CanGenerateElements() =>
        IsBuilt && !Storage.IsFull && Employee.AssociatedEmployee is { ZoneTimedJob: { CurrentJob: null } };

    public float GetJobDuration() => GetGenerationDuration(includeInstantChance: true);

    public float GetGenerationDuration(bool includeInstantChance) =>
        includeInstantChance && _world.Random.Succeeds(_bonuses.GetInstantJobChance(model.id))
            ? 0 : model.GetJobDuration(model.level);

    public void GenerateElement() => TrySpawnSuppliesBox(DocumentId);

    /// <summary>What was made comes in a box on the belt, and lies on the shelf only once that is open.</summary>
    public void TrySpawnSuppliesBox(string elementId)
    {
        if (!Storage.IsFull) _boxes.SpawnBox(model.id)?.AddContent(elementId, model.id);
    }

    /// <summary>All of it counts as made, even what finds no room.</summary>
    public void TryAddSuppliesToShelf(string suppliesId, int amount)
    {
        if (TryAddElement(suppliesId, amount)) _statistics.OnElementGenerated(suppliesId, amount);
    }

    public bool TryAddElement(string elementId, int amount)
    {
        if (!Storage.TryAddElement(elementId, amount)) return false;
        OnStoredElementsUpdated();
        return true;
    }

    public int RemoveMaxElementsPossible(string elementId, int maxAmount)
    {
        var removed = Storage.RemoveMaxElementsPossible(elementId, maxAmount);
        if (removed > 0) OnStoredElementsUpdated();
        return removed;
    }

    public override Dictionary<string, StorageElementData> GetElementsToDisplay() => GetStockToDisplay();

    /// <summary>The same papers fill a larger shelf less.</summary>
    public override void OnCapacityChanged() => OnStoredElementsUpdated();

    protected override void LoadInternal(ZoneSaveModel record)
    {
        base.LoadInternal(record);
        OnStoredElementsUpdated();
    }

    protected override void RefreshZoneLogicInternal()
    {
        base.RefreshZoneLogicInternal();
        CheckStorageRoomDocumentsBubbleView();
    }

    /// <summary>Cousins aren't saved: what they carry lies here again, as far as there is room.</summary>
    protected override ZoneSaveModel SaveInternal()
    {
        var record = base.SaveInternal();
        var carried = _zones.All<DeliveryBoothController>().Where(booth => booth.IsTemporary)
            .Sum(booth => booth.Storage.GetTotalStoredElementsOfType(DocumentId));
        if (Storage.Capacity > 0) carried = Math.Min(carried, Storage.StillAvailable);
        if (carried > 0 && record is PaxZonePersistentModel { storage.storedElements: var stored })
            stored[DocumentId] = stored.GetValueOrDefault(DocumentId) + carried;
        return record;
    }

    private void CheckStorageRoomDocumentsBubbleView()
    {
        if (IsBuilt) StorageBubbles.Refresh();
    }

    private void OnStoredElementsUpdated()
    {
        CheckStorageRoomDocumentsBubbleView();
        // Without a limit it is never full.
        const float some = 0.5f;
        float stored = Storage.GetTotalStoredElements();
        var filled = Storage.Capacity > 0 ? stored / Storage.Capacity : Math.Min(stored, some);
        if (_looks.GetWarehouseShelvesPrefabSufix(DocumentId, filled) is { } look)
            View?.UpdateShelvesVisuals($"{DocumentId}_{look}");
        if (Storage.IsFull) Employee.AssociatedEmployee?.SendEvent(PeopleEvents.STORAGE_FULL);
    }
}
