namespace Torvane.Pax.Pets;

/// <summary>What the player shall do for each breed, and what he gets for it.</summary>
public sealed class PetsCollectionQuestsService
{
    /// <summary>Somebody of this breed has moved in, was cared for, or has found a family.</summary>
    public void UpdateQuest(ePetBreed breed) { }
}
