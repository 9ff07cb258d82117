using Pax.Engine;

namespace Torvane.Pax.Pets;

public sealed record CollectionSkinUIModel(string skinId, bool unlocked);
public sealed record CollectionTriviaUIModel(string text);

/// <summary>What the card of one breed in the pets collection shows.</summary>
/// <param name="hasActiveQuest">Whether the breed has an open quest. False once all its rewards are claimed.</param>
/// <param name="questProgress">Progress of the open quest, from 0 to 1.</param>
public sealed record CollectionSquareUIModel(string portraitIcon, bool unlocked, bool hasActiveQuest = false, float questProgress = 0)
{
    /// <summary>Whether the open quest is done, so that its reward can be claimed.</summary>
    public bool IsCompleted => questProgress >= 1;
}

/// <summary>Gives menus the names, portraits, skins, trivia and quests of all breeds, and says which animals are unlocked.</summary>
public sealed partial class PetsCollectionUIAdapter(
    PetsCollectionService collection, PetsCollectionQuestsService album, PaxQuestSystem quests, PaxGameStaticModel data, World world)
{
    /// <summary>Id that stands for any animal that isn't unlocked yet. Pictures show it as a closed box.</summary>
    public const string LOCKED = "locked";

    private const string Sheet = "PETS", Unidentified = "oro_ui_unidentified";

    public static IEnumerable<ePetType> GetPetTypes() => Enum.GetValues<ePetType>().Where(type => type != ePetType.ANY);
    public string GetPetTypeName(ePetType type) => world.Texts.Get($"PET_{type}_CATEGORY", Sheet);
    public string GetBreedName(ePetBreed breed) => world.Texts.Get($"PET_BREED_{breed}_NAME", Sheet);

    public List<ePetBreed> GetPetBreedsOfType(ePetType type) =>
        [.. data.pets.Values.Where(row => row.type == type).Select(row => row.breed).Distinct()];

    public List<GeneralPetStaticModel> GetPetsOfBreed(ePetBreed breed) => [.. data.pets.Values.Where(row => row.breed == breed)];

    public List<CollectionSkinUIModel> GetBreedSkins(ePetBreed breed) =>
        [.. GetPetsOfBreed(breed).Select(row => new CollectionSkinUIModel(row.skinId, IsUnlocked(row.id)))];

    public string? GetPetIdForSKin(ePetBreed breed, string skinId)
    {
        if (GetPetsOfBreed(breed).Find(row => row.skinId == skinId) is { } row) return row.id;
        world.Log.Error($"could not find any pet id for breed = {breed}, skinId = {skinId}");
        return null;
    }

    public bool IsUnlocked(string id) => collection.IsUnlocked(id);
    public ePetType GetPetTypeById(string id) => data.GetPetModel(id)?.type ?? ePetType.ANY;
    public ePetBreed GetPetBreedById(string id) => data.GetPetModel(id)?.breed ?? ePetBreed.ANY;

    /// <summary>What the breed's card in the collection shows. A breed counts as unlocked once its base skin is.</summary>
    public CollectionSquareUIModel GetCollectionSquareInfo(ePetBreed breed)
    {
        if (!collection.TryGetBaseSkinId(breed, out var id)) return new CollectionSquareUIModel("", unlocked: false);
        var isUnlocked = IsUnlocked(id!);
        var quest = album.FindQuest(breed);
        return new CollectionSquareUIModel(isUnlocked ? data.GetPetModel(id!)!.portraitIcon : Unidentified, isUnlocked,
            quest is not null, quest?.model.progress?.FirstOrDefault() ?? 0);
    }

    public string GetPortraitForPet(string petId) =>
        IsUnlocked(petId) && data.GetPetModel(petId) is { } row ? row.portraitIcon : Unidentified;

    public List<CollectionTriviaUIModel> GetBreedTriviaInfo(ePetBreed breed) =>
        [.. collection.GetUnlockedTrivia(breed).Select(id => new CollectionTriviaUIModel(world.Texts.Get(id, Sheet)))];

    /// <summary>Animations of this animal for a picture in a menu.</summary>
    public ClipSet GetPetRuntimeAnimator(string petId)
    {
        if (petId == LOCKED) return PetClips.Locked;
        if (data.GetPetModel(petId) is { } row) return PetClips.Of(row.type, row.Size, isWell: true);
        world.Log.Error($"could not find static model for pet with id = {petId}");
        return PetClips.Locked;
    }
}
