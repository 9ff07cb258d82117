using Pax.Engine;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Game;

/// <summary>The cards that each deck still has to deal, by the deck's id. The next card comes first.</summary>
public sealed class DeckSaveModel
{
    public Dictionary<string, List<string>> decks = [];
}

/// <summary>Deals cards in random order. When all have been dealt, the deck is shuffled and dealt again.</summary>
internal sealed class DeckController(RandomSource random)
{
    private string[] _cards = [];

    /// <summary>The cards that are still to be dealt. The next card is the last one.</summary>
    private readonly List<string> _pile = [];

    /// <summary>The cards that are still to be dealt. The next card comes first.</summary>
    public List<string> Remaining
    {
        get => [.. Enumerable.Reverse(_pile)];
        set
        {
            _pile.Clear();
            _pile.AddRange(Enumerable.Reverse(value));
        }
    }

    /// <summary>Replaces all cards of the deck, also those that are still to be dealt.</summary>
    public void SetCards(IEnumerable<string> cards)
    {
        _cards = [.. cards];
        _pile.Clear();
        RefillPileIfEmpty();
    }

    /// <summary>Returns the next card without dealing it. Shuffles first if all cards are dealt. Null if the deck has no cards.</summary>
    public string? Peek()
    {
        RefillPileIfEmpty();
        return _pile.LastOrDefault();
    }

    /// <summary>Deals the next card. Null if the deck has no cards at all.</summary>
    public string? Pop()
    {
        RefillPileIfEmpty();
        if (_pile.Count == 0) return null;
        var card = _pile[^1];
        _pile.RemoveAt(_pile.Count - 1);
        return card;
    }

    private void RefillPileIfEmpty()
    {
        if (_pile.Count > 0) return;
        var remaining = _cards.ToList();
        while (remaining.Count > 0)
        {
            var index = random.Int(0, remaining.Count);
            _pile.Add(remaining[index]);
            remaining.RemoveAt(index);
        }
    }
}

/// <summary>
/// Decks of cards for random events. Each card is an outcome. A deck deals all of its cards before any comes again, so that each outcome is as
/// frequent as it should be, and nobody has bad luck for long.
/// </summary>
public sealed class DeckSystem(PaxGameStaticModel data, IGlobalsSystem globals, World world)
{
    [NeedsRow("decks")] public const string RARE_TAGS = "RareTags", SHELTER_SICKNESS = "ShelterSickness";

    /// <summary>Number of cards in a deck that is made from a probability.</summary>
    private const int CardsForChance = 100;

    private readonly Dictionary<string, DeckController> _decks = [];

    public void Initialize()
    {
        foreach (var row in data.decks.Values)
        {
            var deck = _decks[row.id] = new DeckController(world.Random);
            if (!row.dynamic) deck.SetCards(row.cards);
        }
        PrepareCustomDecks();
    }

    public void PrepareCustomDecks()
    {
        PrepareRareTags(bonus: 0);
        Prepare(SHELTER_SICKNESS, "sick", globals.GetFloat(SHELTER_SICKNESS_CHANCE));
    }

    /// <summary>Fills the deck that decides whether a pet's tag is rare.</summary>
    /// <param name="bonus">Added to the probability from the globals: 0.1 is 10 of 100 cards.</param>
    public void PrepareRareTags(float bonus) => Prepare(RARE_TAGS, "rare", globals.GetFloat(RARE_TAG_BASE_CHANCE) + bonus);

    public void Dispose() => _decks.Clear();

    /// <summary>Returns the next card without dealing it. Null if the deck has no cards, or if there is no such deck, which is logged.</summary>
    public string? PeekCard(string deckId) => Find(deckId)?.Peek();

    /// <summary>Deals the next card. If there is no such deck, or if it has no cards, logs an error and returns null.</summary>
    public string? DrawCard(string deckId)
    {
        if (Find(deckId) is not { } deck) return null;
        if (deck.Pop() is { } card) return card;
        world.Log.Error($"The deck {deckId} has no cards to draw");
        return null;
    }

    /// <summary>Fills a deck with 100 cards, so that this card comes with the given probability. The others are "normal".</summary>
    /// <param name="chance">From 0 to 1. Rounded to whole cards.</param>
    public void Prepare(string deckId, string card, float chance)
    {
        var count = (int)MathF.Round(Math.Clamp(chance, 0, 1) * CardsForChance);
        PrepareCustomDeck(deckId, (card, count), ("normal", CardsForChance - count));
    }

    /// <summary>Replaces all cards of a deck that is marked as dynamic in the table. For any other deck, logs an error and changes nothing.</summary>
    public void PrepareCustomDeck(string deckId, params (string CardId, int Copies)[] cards)
    {
        if (data.decks.GetValueOrDefault(deckId) is not { } row)
            world.Log.Error($"could not find deck definition with id {deckId}");
        else if (!row.dynamic) world.Log.Error($"deck with id {deckId} is not dynamic");
        else _decks[deckId].SetCards(cards.SelectMany(card => Enumerable.Repeat(card.CardId, Math.Max(0, card.Copies))));
    }

    public DeckSaveModel GeneratePersistentModel() =>
        new() { decks = _decks.ToDictionary(pair => pair.Key, pair => pair.Value.Remaining) };

    /// <summary>
    /// Restores the cards that were still to be dealt. Saved cards that a designer has removed from the table since are dropped. The cards of
    /// dynamic decks aren't in the table, so all of them stay.
    /// </summary>
    public void LoadPersistentModel(DeckSaveModel saveModel)
    {
        foreach (var (id, savedCards) in saveModel.decks)
            if (data.decks.GetValueOrDefault(id) is { } row && _decks.GetValueOrDefault(id) is { } deck)
                deck.Remaining = row.dynamic ? savedCards : savedCards.FindAll(row.cards.Contains);
    }

    private DeckController? Find(string deckId)
    {
        if (_decks.GetValueOrDefault(deckId) is { } deck) return deck;
        world.Log.Error($"Could not find deck with id = {deckId}");
        return null;
    }
}
