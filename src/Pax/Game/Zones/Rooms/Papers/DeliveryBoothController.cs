namespace Torvane.Pax.Game;

/// <summary>Which papers a courier fetches. Apart from ALL, each is named like its paper.</summary>
public enum eDocumentsToRetrieve { ALL, PARALEGAL, ARCHIVE, DETECTIVE, TOYS }

/// <summary>A courier's counter. What lies in it is what he carries.</summary>
public sealed class DeliveryBoothController(PaxZoneModel model) : PaxEmployeeZoneController(model), ICourierZone
{
    public eDocumentsToRetrieve DocumentsToRetrieve { get; set; }

    public bool IsTemporary => model.template.id == PaxZonesConstants.GHOST_DELIVERY_BOOTH_ID;

    /// <summary>Whoever waits for what is carried now.</summary>
    public string? NextRequesterZoneId =>
        (Employee.AssociatedEmployee as DeliveryWorkerController)?.AssignmentSubController.NextRequesterId;

    public override void Initialize()
    {
        base.Initialize();
        StorageBubbles.BindToEmployee = true;
    }

    /// <summary>A counter that a skill puts up is only a spot before a real one, and that spot goes, too.</summary>
    public override void Dispose()
    {
        var spot = IsTemporary ? View?.Object : null;
        base.Dispose();
        spot?.Destroy();
    }

    public override void ShowViewCurrentLevel()
    {
        if (!IsTemporary) base.ShowViewCurrentLevel();
    }

    public override void RefreshAfterImprovementUpgrade() =>
        (Employee.AssociatedEmployee as DeliveryWorkerController)?.UpdateSpeed();

    protected override PaxZonePersistentModel GeneratePersistentModel() => new DeliveryBoothPersistentModel();

    protected override ZoneSaveModel SaveInternal()
    {
        var record = base.SaveInternal();
        if (record is DeliveryBoothPersistentModel booth) booth.documentsToRetrieve = (int)DocumentsToRetrieve;
        return record;
    }

    protected override void LoadInternal(ZoneSaveModel record)
    {
        if (record is DeliveryBoothPersistentModel booth) DocumentsToRetrieve = (eDocumentsToRetrieve)booth.documentsToRetrieve;
        base.LoadInternal(record);
    }

    /// <summary>Counters that a skill puts up for a while are looked after by it.</summary>
    protected override void RefreshZoneLogicInternal()
    {
        if (!IsTemporary) base.RefreshZoneLogicInternal();
    }
}
