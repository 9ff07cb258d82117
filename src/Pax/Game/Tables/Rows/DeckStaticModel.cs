namespace Torvane.Pax.Game;

public sealed class DeckStaticModel
{
    public string id = "";

    /// <summary>Each copy of a card counts.</summary>
    public string[] cards = [];

    /// <summary>Filled while playing.</summary>
    public bool dynamic;
}

/// <summary>The deck to draw from up to a reputation, as the player sees it.</summary>
public abstract class ReputationDeckStaticModel
{
    public string id = "";
    public string deckId = "";
    public int maxVisualReputationLevel;
}
