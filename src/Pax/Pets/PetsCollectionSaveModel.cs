namespace Torvane.Pax.Pets;

/// <summary>The collection of animals, as it is saved.</summary>
public sealed class PetsCollectionSaveModel;
