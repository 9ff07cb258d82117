using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>Knows all guests, from the day they move in until somebody takes them home.</summary>
public sealed class ShelterService(
    PaxPeopleSystem people, ShelterZonesService zones, PaxGameStaticModel data, IReputationSystem reputation, DeckSystem decks,
    World world) : IShelterService
{
    [NeedsRow("people")] private const string Template = "SHELTER_PET";

    private readonly List<ShelterPetController> _pets = [];

    [Inject] private readonly ShelterEventsListener _listener = null!;

    /// <summary>Somebody has moved in, or has left for good.</summary>
    public event Action<ShelterPetController>? PetEntered, PetLeft;

    /// <summary>Where a guest is, what it needs, how it is, or its name.</summary>
    public event Action<ShelterPetController>? PetChanged;

    /// <summary>An area has taken it in.</summary>
    public event Action<ShelterPetController>? PetAssignedToSlot;

    /// <summary>It has had its portion, and is on its way home.</summary>
    public event Action<ShelterPetController>? PetServed;

    /// <summary>Happier by a level, and what it has shown with it, if anything.</summary>
    public event Action<ShelterPetController, PetTagModel?>? WellnessLevelUp;

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<ShelterPetController> ShelterPets => _pets;
    IReadOnlyList<IShelterPet> IShelterService.ShelterPets => _pets;

    public void Initialize() => _pets.Clear();
    public void Dispose() => _pets.Clear();

    /// <summary>None when no basket is free.</summary>
    public ShelterPetController? CreateShelterPet(string petId, string name, IEnumerable<PetTagModel> tags)
    {
        var row = FindRow(petId);
        if (!zones.TryFindEmptyHomeForPetType(row.type, out var home) || Create(row, name, home!.model.id, tags) is not { } pet)
        {
            world.Log.Warning("Could not register shelter pet");
            return null;
        }
        pet.PetModel.RequirementsModel.SetStaticModel(PickRequirements());
        pet.SpawnInWorld();
        pet.SetState(eShelterPetState.IN_SHELTER);
        pet.Requirements.CheckPetShouldGetSick();
        _pets.Add(pet);

        // Whatever fails now, it lives here, and whoever brought it must know.
        try { _listener.OnPetEnterShelter(pet); }
        catch (Exception exception) { world.Log.Error(exception, "A new guest"); }
        return pet;
    }

    /// <summary>Somebody comes and takes it to an office. Only a guest in trouble needs that.</summary>
    public void SendShelterPetToHeal(ShelterPetController pet)
    {
        if (pet.PetModel.State != eShelterPetState.SICK) return;
        pet.SetState(eShelterPetState.HEALING);
        _listener.OnPetAssignedHeal(pet);
    }

    /// <summary>A lawyer has got it out of trouble, and that makes happy.</summary>
    public void BringBack(ShelterPetController pet)
    {
        ReturnHome(pet, eShelterPetState.IN_SHELTER);
        _listener.OnPetDefended(pet);
        pet.Requirements.TryLevelUp();
        _listener.OnPetGotHealed(pet);
    }

    /// <summary>Whoever got lost with a guest leaves it in its basket, in trouble as before.</summary>
    public void OnCarerGone(int petId)
    {
        if (FindPetByID(petId) is { PetModel.State: eShelterPetState.HEALING } pet) ReturnHome(pet, eShelterPetState.SICK);
    }

    /// <summary>The guest has found a home, and leaves.</summary>
    public void RemoveShelterPet(ShelterPetController pet)
    {
        if (!_pets.Remove(pet)) return;
        pet.Process.Dispose();
        // Its places are free at once: somebody else may be sent there before its body has gone.
        pet.Fsm?.Disable();
        pet.Slot.FreeCurrentSlot();
        people.Remove(pet);
        _listener.OnPetExitShelter(pet);
    }

    public int GetTotalSpace(ePetType type) => zones.CountBaskets(type);
    public int GetAvailableSpace(ePetType type) => GetTotalSpace(type) - _pets.Count(pet => pet.PetModel.Type == type);
    public ShelterPetController? FindPetByID(int id) => _pets.Find(pet => pet.model.id == id);
    public List<ShelterPetController> GetSickPets() => _pets.FindAll(pet => pet.PetModel.State == eShelterPetState.SICK);

    /// <summary>Each has its own turn, also if another one fails.</summary>
    public void SimulationTick(float seconds)
    {
        foreach (var pet in _pets)
        {
            try { pet.SimulationTick(seconds); }
            catch (Exception exception) { world.Log.ErrorOnce(exception, "A guest"); }
        }
    }

    public ShelterSaveModel GenerateSaveModel() =>
        new() { petModels = [.. _pets.Select(pet => pet.GenerateShelterPetSaveModel())] };

    public void LoadFromSaveModel(ShelterSaveModel save)
    {
        foreach (var record in save.petModels.Take(PaxPeopleSystem.MostFromSave))
        {
            var row = FindRow(record.petId);
            var home = FindSavedHome(record, row, save);
            if (Create(row, record.petName, home, record.tags.Select(tag => new PetTagModel(tag))) is not { } pet) continue;
            pet.PetModel.RequirementsModel.SetStaticModel(FindNeeds(record.requirements));
            pet.SpawnInWorld();
            pet.Load(record);
            _pets.Add(pet);
        }
    }

    private static void ReturnHome(ShelterPetController pet, eShelterPetState state)
    {
        pet.SetState(state);
        pet.SendEvent(PeopleEvents.RESET_IDLE);
    }

    internal void TellEntered(ShelterPetController pet) => Tell(PetEntered, pet);
    internal void TellLeft(ShelterPetController pet) => Tell(PetLeft, pet);
    internal void TellChanged(ShelterPetController pet) => Tell(PetChanged, pet);
    internal void TellAssigned(ShelterPetController pet) => Tell(PetAssignedToSlot, pet);
    internal void TellServed(ShelterPetController pet) => Tell(PetServed, pet);
    internal void TellLevelUp(ShelterPetController pet, PetTagModel? tag) =>
        world.Log.Tell(WellnessLevelUp, listener => listener(pet, tag), nameof(WellnessLevelUp));

    private void Tell(Action<ShelterPetController>? listeners, ShelterPetController pet) =>
        world.Log.Tell(listeners, listener => listener(pet), "The garden");

    private ShelterPetController? Create(GeneralPetStaticModel row, string name, string homeZoneId, IEnumerable<PetTagModel> tags)
    {
        if (people.CreateController(Template) is not ShelterPetController pet) return null;
        pet.PetModel.PetStaticModel = row;
        pet.PetModel.Name = name;
        pet.PetModel.HomeZoneId = homeZoneId;
        pet.PetModel.SetTags(tags);
        return pet;
    }

    private GeneralPetStaticModel FindRow(string petId)
    {
        if (data.GetPetModel(petId) is { } row) return row;
        world.Log.Error($"There is no animal {petId}");
        return data.GetPetModel(PetsSystem.Fallback) ?? new GeneralPetStaticModel { id = PetsSystem.Fallback, type = ePetType.DOG };
    }

    /// <summary>A basket that is gone, or that somebody else has by now, is replaced by one that nobody in the save has.</summary>
    private string FindSavedHome(ShelterPetSaveModel record, GeneralPetStaticModel row, ShelterSaveModel save)
    {
        if (zones.IsBasket(record.homeZoneId, row.type) && !_pets.Exists(pet => pet.PetModel.HomeZoneId == record.homeZoneId))
            return record.homeZoneId;
        world.Log.Warning($"{record.petName} has lost the basket {record.homeZoneId}");
        var taken = save.petModels.Select(other => other.homeZoneId).Concat(_pets.Select(pet => pet.PetModel.HomeZoneId));
        return zones.TryFindEmptyHomeForPetType(row.type, taken, out var home) ? home!.model.id : record.homeZoneId;
    }

    private ShelterRequirementsStaticModel FindNeeds(ShelterPetRequirementsSaveModel record)
    {
        if (data.shelterRequirements.GetValueOrDefault(record.requirementsStaticModelId) is { } needs) return needs;
        world.Log.Warning($"Could not find requirements with id = {record.requirementsStaticModelId}");
        return PickRequirements();
    }

    private ShelterRequirementsStaticModel PickRequirements()
    {
        var level = reputation.GetReputationLevel().visualLevel;
        var deck = ReputationRows.Choose(data.shelterRequirementConfigs.Values, row => row.maxVisualReputationLevel, level)?.deckId;
        var card = deck is null ? null : decks.DrawCard(deck);
        if (data.shelterRequirements.Values.FirstOrDefault(row => row.cardId == card) is { } needs) return needs;
        world.Log.Error($"Could not find requirements with cardid = {card}");
        return new ShelterRequirementsStaticModel();
    }
}
