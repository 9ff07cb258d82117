namespace Torvane.Pax.Game;

public sealed class DeckStaticModel
{
    public string id = "";

    /// <summary>Ids of the cards in the deck. A card that is listed twice is twice as likely.</summary>
    public string[] cards = [];

    /// <summary>Whether the game fills this deck itself, so that the table has no cards for it.</summary>
    public bool dynamic;
}

/// <summary>
/// Names the deck that is used up to `maxVisualReputationLevel`, a reputation level as the player sees it. If several rows would do, the one with the
/// lowest level applies.
/// </summary>
public abstract class ReputationDeckStaticModel
{
    public string id = "";
    public string deckId = "";
    public int maxVisualReputationLevel;
}
