using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>The collection of animals, as it is saved.</summary>
public sealed class PetsCollectionSaveModel
{
    public List<string> unlockedPets = [];
    public Dictionary<ePetBreed, List<string>> unlockedTrivia = [];
}

/// <summary>Which coats of which breeds the player has met. Clients bring only those.</summary>
public sealed class PetsCollectionService(PaxGameStaticModel data, World world)
{
    private readonly HashSet<string> _unlockedPetsIds = [];
    private readonly Dictionary<ePetBreed, List<string>> _unlockedTrivia = [];

    public void Initialize()
    {
        foreach (var row in data.pets.Values)
        {
            if (row.unlockedFromBeginning) _unlockedPetsIds.Add(row.id);
            _unlockedTrivia.TryAdd(row.breed, []);
        }
    }

    public void Dispose()
    {
        _unlockedPetsIds.Clear();
        _unlockedTrivia.Clear();
    }

    public bool TryGetBaseSkinId(ePetBreed breed, out string? id)
    {
        id = data.pets.Values.FirstOrDefault(row => row.breed == breed && row.isBaseSkin)?.id;
        if (id is null) world.Log.Error($"could not find any base skin for breed {breed}");
        return id is not null;
    }

    /// <summary>The given level counts from 0, those in the table from 1, as the player reads them.</summary>
    public IEnumerable<GeneralPetStaticModel> GetAvailablePetStaticModels(int reputationLevel) => data.pets.Values.Where(row =>
        row.unlockedFromBeginning || Math.Max(0, row.visualReputationLevelRequired - 1) <= reputationLevel);

    public IEnumerable<GeneralPetStaticModel> GetUnlockedPetStaticModels() => data.pets.Values.Where(row => IsUnlocked(row.id));

    /// <summary>True for one that is new.</summary>
    public bool Unlock(string id) => _unlockedPetsIds.Add(id);
    public bool IsUnlocked(string id) => _unlockedPetsIds.Contains(id);
    public void UnlockTrivia(ePetBreed breed, string triviaId) => _unlockedTrivia[breed].Add(triviaId);

    /// <summary>What a goal tells of the breed in whose group it stands.</summary>
    public void UnlockTriviaOf(string goalId) =>
        UnlockTrivia(PetsCollectionQuestsService.FindBreed(data, goalId)!.Value, data.GetPaxQuest(goalId)!.rewardExternalId[0]);

    public IReadOnlyList<string> GetUnlockedTrivia(ePetBreed breed) => _unlockedTrivia.GetValueOrDefault(breed) ?? [];

    public PetsCollectionSaveModel GenerateSaveModel() => new()
    {
        unlockedPets = [.. _unlockedPetsIds],
        unlockedTrivia = _unlockedTrivia.ToDictionary(pair => pair.Key, pair => pair.Value.ToList()),
    };

    /// <summary>Those owned from the beginning stay, also if they came later than the save.</summary>
    public void LoadFromSaveModel(PetsCollectionSaveModel save)
    {
        _unlockedPetsIds.UnionWith(save.unlockedPets);
        foreach (var (breed, trivia) in save.unlockedTrivia) _unlockedTrivia[breed] = [.. trivia];
    }
}
