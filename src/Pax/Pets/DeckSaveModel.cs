namespace Torvane.Pax.Pets;

/// <summary>The piles of cards, as they are saved.</summary>
public sealed class DeckSaveModel;
