namespace Torvane.Decks;

public sealed class DeckStaticModel
{
    public string id = "";

    /// <summary>Each copy of a card counts.</summary>
    public string[] cards = [];

    /// <summary>Filled while playing.</summary>
    public bool dynamic;
}
