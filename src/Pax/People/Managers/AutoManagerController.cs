using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>
/// A robot that brings guests who need something to the area that gives it. The end of its look's name says which.
/// </summary>
public sealed class AutoManagerController : PaxPeopleController
{
    private const float TimeBetweenAssignments = 0.5f;

    [Inject] private readonly IZonesSystem _zonesSystem = null!;
    [Inject] private readonly IShelterService _shelterService = null!;
    [Inject] private readonly IShelterZonesService _shelterZonesService = null!;
    private float _assignmentsTimer;

    public ShelterAreaZoneController? AssignedZone { get; private set; }

    protected override void InitializeInternal()
    {
        base.InitializeInternal();
        var supply = paxModel.paxStaticModel.visualSuffix;
        AssignedZone = _zonesSystem.FindFirst<ShelterAreaZoneController>(area => area.DocumentId == supply);
        if (AssignedZone is null) World.Log.Error($"Could not find any ShelterAreaZoneController with documentId = {supply}");
    }

    protected override void TickInternal(float deltaTime)
    {
        _assignmentsTimer += deltaTime;
        if (_assignmentsTimer < TimeBetweenAssignments) return;
        _assignmentsTimer = 0;
        CreateAssignments();
    }

    /// <summary>Sends as many guests as the area has free places, in the order in which they live here.</summary>
    private void CreateAssignments()
    {
        if (AssignedZone is not { } area) return;
        var pets = _shelterService.ShelterPets;
        var places = area.GetActiveChairsCount;
        for (var i = 0; i < pets.Count; i++)
            if (pets[i].ProcessZoneId == area.Id) places--;
        if (places <= 0) return;
        for (var i = 0; i < pets.Count; i++)
        {
            var pet = pets[i];
            if (!pet.IsFree || !pet.HasRequirement(area.DocumentId)) continue;
            _shelterZonesService.SendToProcessZone(pet, area.Id);
            if (--places == 0) return;
        }
    }
}

/// <summary>It stands in its area for good.</summary>
public sealed class AutoManagerWork : PaxPeopleFsmBaseAction
{
    protected override void OnEnter()
    {
        if (((AutoManagerController)Person).AssignedZone is not { } area) return;
        if (area.Slots.GetRandomSlot(slot => slot.Type == (int)eSlotType.Manager)?.view is { } place)
            Person.Navigation?.Teleport(place.Position, place.Rotation);
        else World.Log.Error($"{area}: could not find any slot of type Manager");
    }
}
