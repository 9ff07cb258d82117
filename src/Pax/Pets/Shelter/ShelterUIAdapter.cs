using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>What the screens ask about guests and the areas where they are looked after.</summary>
public sealed class ShelterUIAdapter(
    ShelterService shelter, ClientsSystem clients, IZonesSystem zones, ISolveService solve, ZoneCamera camera, World world)
{
    private const int PlacesInArea = 4;
    private const float CloseUp = 0.2f;

    [Inject] private readonly UILawyerAdapter _lawyers = null!;

    /// <summary>In a few words, what it does now.</summary>
    public string GetPetCurrentActivity(ShelterPetController pet) => pet.PetModel.State switch
    {
        eShelterPetState.BEING_PROCESSED => GetProcessStatusText(pet),
        eShelterPetState.SICK => Text("SICK_ACTIVE"),
        eShelterPetState.HEALING => Text("HEALING_ACTIVE"),
        _ => Text("REST_ACTIVE"),
    };

    public string GetProcessStatusText(ShelterPetController pet) =>
        GetPetProcessType(pet) is var need and not eShelterPetRequirements.UNKNOWN ? Text($"{need}_ACTIVE") : "";
    public string GetProcessWaitingText(ShelterPetController pet) =>
        GetPetProcessType(pet) is var need and not eShelterPetRequirements.UNKNOWN ? Text($"{need}_INACTIVE") : "";

    /// <summary>What it is given just now, or waits for in the area.</summary>
    public eShelterPetRequirements GetPetProcessType(ShelterPetController pet) =>
        pet.PetModel.State == eShelterPetState.BEING_PROCESSED && pet.Process.ProcessZoneId is { } id
        && Enum.TryParse<eShelterPetRequirements>((zones.Find(id) as BaseRoomController)?.DocumentId, out var need)
            ? need : eShelterPetRequirements.UNKNOWN;

    /// <summary>What it is given, in grey until it is there.</summary>
    public string GetProcessItemIcon(ShelterPetController pet, bool isThere) =>
        $"icon_shelter_{GetPetProcessType(pet).ToString().ToLowerInvariant()}_{(isThere ? "active" : "inactive")}";

    public int CalculateCurrentAmountForType(ePetType type) => GetPetsInShelterOfType(type).Count();
    public int CalculateCurrentCapacityForType(ePetType type) => shelter.GetTotalSpace(type);
    public IEnumerable<ShelterPetController> GetPetsInShelterOfType(ePetType type) =>
        shelter.ShelterPets.Where(pet => pet.PetModel.Type == type);

    public int GetProcessZoneUnlockedSlotCount(string zoneId) =>
        (zones.Find(zoneId) as PaxZoneController)?.GetActiveChairsCount ?? 0;
    public static int GetProcessZoneTotalSlotCount() => PlacesInArea;

    /// <summary>In trouble too: the player is told why those can't go.</summary>
    public List<ShelterPetController> GetPetsAssignableToProcess() => [.. shelter.ShelterPets.Where(
        pet => pet.PetModel.State is eShelterPetState.IN_SHELTER or eShelterPetState.SICK or eShelterPetState.HEALING)];

    /// <summary>In the order in which they were sent there.</summary>
    public List<ShelterPetController> GetPetsInProcessZone(string zoneId) => [.. shelter.ShelterPets
        .Where(pet => pet.PetModel.State == eShelterPetState.BEING_PROCESSED && pet.Process.ProcessZoneId == zoneId)
        .OrderBy(pet => pet.Process.StartProcessTimestamp)];

    /// <summary>Whoever is being defended is in its carer's arms. None while nobody holds it.</summary>
    public PaxPeopleController? FindBody(ShelterPetController pet) =>
        pet.PetModel.State == eShelterPetState.HEALING ? GetPetControllerFromShelter(pet) : pet;

    public PetController? GetPetControllerFromShelter(ShelterPetController pet) =>
        clients.ShelterClients.FirstOrDefault(client => client.ClientModel.ShelterPetID == pet.model.id)?.PetManagement.Pet;

    /// <summary>The kind of office where it is defended, or what it needs.</summary>
    public string GetDefenceIcon(ShelterPetController pet) => GetPetControllerFromShelter(pet)?.PetModel.Treatment is { } treatment
        ? _lawyers.GetAssignedRoomImage(treatment.StaticModel.id) : "icon_requirement_heal";

    /// <summary>Moves the camera to where the guest is now.</summary>
    public void FocusOnShelterPet(ShelterPetController pet)
    {
        if (FindBody(pet) is { } body) solve.FocusOnPerson(body.model.id);
    }

    /// <summary>False when it can't be seen.</summary>
    public bool LockCameraOnPet(ShelterPetController pet)
    {
        if (FindBody(pet)?.View is not { IsDestroyed: false } view) return false;
        camera.Follow(view.Object, CloseUp);
        return true;
    }

    public void UnlockCamera() => camera.LetGo();

    private string Text(string key) => world.Texts.Get($"UI_SHELTER_{key}");
}
