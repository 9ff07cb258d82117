using Pax.Engine;
using Torvane.UI;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.People;

/// <summary>The clients, as they are saved.</summary>
public sealed class ClientsSystemPersistentModel
{
    public List<ClientPersistentModel> clients = [];
}

/// <summary>Sends clients: the better known the practice and the more it is talked about, the faster they come.</summary>
public sealed class ClientsSystem(
    PaxPeopleSystem people, IZonesSystem zones, PetsSystem pets, TreatmentsService treatments, PaxBonusesService bonuses,
    PaxPrestigeService prestige, ITutorialProgressService tutorials, IGlobalsSystem globals, World world, PeopleLooks looks)
{
    [NeedsRow("people")] public const string Template = "CLIENT";

    private readonly Dictionary<int, ClientController> _clients = [], _shelterClients = [];

    private float _timeLeftForClientCreation;

    /// <summary>Those from the street.</summary>
    public IReadOnlyCollection<ClientController> Clients => _clients.Values;

    /// <summary>Those from the garden, each with a guest in trouble. They are never saved.</summary>
    public IReadOnlyCollection<ClientController> ShelterClients => _shelterClients.Values;

    public void Initialize()
    {
        Dispose();
        _timeLeftForClientCreation = 0;
    }

    public void Dispose()
    {
        _clients.Clear();
        _shelterClients.Clear();
    }

    /// <summary>The first one comes at once, as soon as the player knows what to do. Never two in a frame.</summary>
    public void Tick(float deltaTime)
    {
        if (!tutorials.IsCompleted(nameof(eTutorial.INTRO))) return;
        _timeLeftForClientCreation -= deltaTime;
        if (_timeLeftForClientCreation > 0) return;
        CreateClient();
        _timeLeftForClientCreation = GetSecondsBetweenClients();
    }

    public float GetSecondsBetweenClients() =>
        60 / (bonuses.GetClientCreationMultiplier() * bonuses.GetClientCreationGlobalMultiplier()
        * prestige.GetCurrentRank().clientsPerMinute);

    public ClientController? CreateClient(ePetType? animal = null)
    {
        if (people.CreateController(Template) is not ClientController client) return null;
        var shop = zones.All<ShopZoneController>().Find(zone => zone.IsUseable);
        client.ClientModel.shopBeforeExit = shop is not null
            && world.Random.Succeeds(globals.GetFloat(SHOP_CLIENTS_CHANCE));
        client.ClientModel.onlyShop = shop is not null && world.Random.Succeeds(globals.GetFloat(SHOP_BASE_MARKETING));
        client.SpawnInWorld();
        zones.All<ReceptionController>().FirstOrDefault()?.PlaceAtEntry(client);
        if (!client.ClientModel.onlyShop) SpawnCompanionPet(client, pets.CreateRandomUnlockedPet(animal), treatments.GenerateTreatment());
        _clients.Add(client.model.id, client);
        client.UpdateWalkType();
        return client;
    }

    /// <summary>A client of an emergency, in which many come at once. Any office that has its lawyer may take him.</summary>
    public ClientController? CreatePatient(int emergencyId)
    {
        if (people.CreateController(Template) is not ClientController client) return null;
        client.ClientModel.EmergencyId = emergencyId;
        client.SpawnInWorld();
        zones.All<ReceptionController>().FirstOrDefault()?.PlaceAtEntry(client);
        SpawnCompanionPet(client, pets.CreateRandomUnlockedPet(), GenerateKnownTreatment());
        _clients.Add(client.model.id, client);
        client.UpdateWalkType();
        return client;
    }

    /// <summary>Somebody who looks after the garden takes this guest to an office.</summary>
    public ClientController? CreateShelterClient(ShelterPetController guest)
    {
        if (people.CreateController(Template) is not ClientController client) return null;
        client.ClientModel.ShelterPetID = guest.model.id;
        client.SpawnInWorld();
        client.View?.ChangeSkinType(
            ePaxPeopleType.SHELTER_WORKER, $"{looks.SelectPrefabSuffix(ePaxPeopleType.SHELTER_WORKER):00}");
        zones.All<ReceptionController>().FirstOrDefault()?.PlaceAtEntry(client);
        _shelterClients.Add(client.model.id, client);
        return client;
    }

    public void RemoveClient(ClientController client)
    {
        _clients.Remove(client.model.id);
        _shelterClients.Remove(client.model.id);
        people.Remove(client);
    }

    /// <summary>Leaves out who is on his way home, or in no line yet.</summary>
    public ClientsSystemPersistentModel GeneratePersistentData() => new()
    {
        clients = [.. from client in _clients.Values
            where client.ClientModel.ProcessStage != eClientProcessStage.LEAVING && client.AssociatedZone.HasZone
            select (ClientPersistentModel)client.GeneratePersistentData()],
    };

    /// <summary>Before the first guide has ended nobody comes back: it begins anew, with its own client, who looks as before.</summary>
    public void LoadPersistentData(PaxGamePersistentModel root)
    {
        const string intro = nameof(eTutorial.INTRO);
        if (!root.tutorials.completedTutorials.Contains(intro) && !tutorials.IsCompleted(intro))
        {
            looks.StartAgain(ePaxPeopleType.CLIENT);
            return;
        }
        foreach (var record in root.clients.clients.Take(PaxPeopleSystem.MostFromSave)) Restore(record);
    }

    private void Restore(ClientPersistentModel record)
    {
        if (people.CreateController(record.staticId) is not ClientController client)
        {
            world.Log.Error($"A saved client of the kind {record.staticId} is left out");
            return;
        }
        client.paxModel.fromSave = true;
        client.LoadPersistentData(record);
        client.SpawnInWorld();
        if (record.petPersistentModel is { } pet) RestorePet(client, pet);
        client.UpdateWalkType();
        zones.All<ReceptionController>().FirstOrDefault()?.PlaceAtEntry(client);
        client.paxModel.associatedZoneId = "";
        client.AssociatedZone.AssociateZone(zones.Find(record.associatedZoneId), callAssociateEvent: true);
        // An office may have lost its lawyer since. Then he waits again, like everybody.
        if (record.beingProcessed && client.AssociatedZone.AssociatedZone is OfficeRoomController { HasClient: false } office)
            office.AssociateClient(client);
        else client.ClientModel.beingProcessed = false;
        _clients.Add(client.model.id, client);
    }

    private void RestorePet(ClientController client, PetPersistentModel record)
    {
        if (pets.CreatePet(record.petId) is not { } pet) return;
        pet.LoadPersistentData(record);
        client.AssignPet(pet);
        pet.SpawnInWorld();
        pet.Treatment.IsHealthy = record.healed;
    }

    /// <summary>Gives him the guest as his animal, with a case for which there is an office.</summary>
    internal void SpawnCompanionPet(ClientController client, ShelterPetModel guest)
    {
        var pet = pets.CreatePet(guest.TemplateId);
        pet?.PetModel.Name = guest.Name;
        SpawnCompanionPet(client, pet, GenerateKnownTreatment());
    }

    private TreatmentModel? GenerateKnownTreatment() => treatments.GenerateTreatment(
        id => zones.All<OfficeRoomController>().Exists(office => office.IsBuilt && office.ProcedureType == id));

    /// <summary>Brings his animal into the city, where he is.</summary>
    private static void SpawnCompanionPet(ClientController client, PetController? pet, TreatmentModel? treatment)
    {
        if (pet is null) return;
        pet.PetModel.Treatment = treatment;
        client.AssignPet(pet);
        pet.SpawnInWorld();
        pet.Treatment.IsHealthy = false;
        pet.TeleportToTarget(playSameAnimation: false);
    }
}

/// <summary>Hears how clients leave.</summary>
public interface IClientEventsListener
{
    void OnClientLeftAttended(string roomId, ClientController client);
    void OnClientLeftAngry(ClientController client);
}

/// <summary>An emergency counts whom it has brought and the practice has served. For whoever gives up it brings another one.</summary>
public sealed class ClientsEventsListener(EmergenciesSystem emergencies, EmergenciesEventsListener emergenciesListener)
    : IClientEventsListener
{
    public void OnClientLeftAttended(string roomId, ClientController client)
    {
        if (Release(client) is not { } emergency) return;
        emergency.healedPatients++;
        emergenciesListener.OnEmergencyPatientHealed();
    }

    /// <summary>Somebody else comes in his place, or the emergency's last prize would be out of reach.</summary>
    public void OnClientLeftAngry(ClientController client) => Release(client)?.FetchAnother();

    /// <summary>The emergency that counted on him, if it still runs. From now on he is a client like any other.</summary>
    private EmergencyModel? Release(ClientController client)
    {
        if (emergencies.CurrentEmergency is not { Running: true, Model: var emergency }
            || client.ClientModel.EmergencyId != emergency.UniqueId) return null;
        client.ClientModel.EmergencyId = null;
        return emergency;
    }
}
