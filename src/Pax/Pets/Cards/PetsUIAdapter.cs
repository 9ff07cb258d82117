using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>Pictures and names of animals, for all screens that show them.</summary>
public sealed class PetsUIAdapter(PetsCollectionUIAdapter collection, World world)
{
    public bool IsPetDiscovered(string petId) => collection.IsUnlocked(petId);
    public string GetNameForType(ePetType type) => world.Texts.Get($"UI_{type}_CATEGORY_NAME");

    /// <summary>The icon of a need, or of the defence that a guest in trouble waits for.</summary>
    public string GetSpriteForRequirement(string requirement) => $"icon_requirement_{requirement.ToLowerInvariant()}";
    public string GetPortraitForPet(string petId) => collection.GetPortraitForPet(petId);

    /// <summary>A breed that the player hasn't met yet keeps its name to itself.</summary>
    public string GetBreedName(string petId) => IsPetDiscovered(petId)
        ? collection.GetBreedName(collection.GetPetBreedById(petId))
        : world.Texts.Get(PetNameService.GetUnknownNameKey(collection.GetPetTypeById(petId)));
}
