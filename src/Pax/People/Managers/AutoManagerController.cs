using Pax.Engine;

namespace Torvane.Pax.People;

/// <summary>
/// Controls a robot that sends shelter pets to its area when they need what that area gives. The column visualSuffix of the people table
/// says which area: FOOD, for example.
/// </summary>
public sealed class AutoManagerController : PaxPeopleController
{
    private const float SecondsBetweenAssignments = 0.5f;

    [Inject] private readonly IZonesSystem _zonesSystem = null!;
    [Inject] private readonly IShelterService _shelterService = null!;
    [Inject] private readonly IShelterZonesService _shelterZonesService = null!;

    /// <summary>Seconds since the robot last sent pets to its area, or tried to.</summary>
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
        if (_assignmentsTimer < SecondsBetweenAssignments) return;
        _assignmentsTimer = 0;
        CreateAssignments();
    }

    /// <summary>
    /// Sends shelter pets to the robot's area if they need what the area gives, as long as the area has free places. Pets that have lived
    /// in the shelter longest come first.
    /// </summary>
    private void CreateAssignments()
    {
        if (AssignedZone is not { } area) return;
        var pets = _shelterService.ShelterPets;
        var freePlaces = area.GetActiveChairsCount;
        for (var i = 0; i < pets.Count; i++)
            if (pets[i].ProcessZoneId == area.Id) freePlaces--;
        if (freePlaces <= 0) return;
        for (var i = 0; i < pets.Count; i++)
        {
            var pet = pets[i];
            if (!pet.IsFree || !pet.HasRequirement(area.DocumentId)) continue;
            _shelterZonesService.SendToProcessZone(pet, area.Id);
            freePlaces--;
            if (freePlaces == 0) return;
        }
    }
}

/// <summary>Puts the robot at its place in its area, where it stays.</summary>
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
