using Pax.Engine;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Game;

/// <summary>What is left of each pile, its next card first.</summary>
public sealed class DeckSaveModel
{
    public Dictionary<string, List<string>> decks = [];
}

/// <summary>A pile that gives each of its cards exactly once before it starts over.</summary>
internal sealed class DeckController(RandomSource random)
{
    private string[] _cards = [];
    private readonly List<string> _pile = [];

    /// <summary>The next card first.</summary>
    public List<string> Remaining
    {
        get => [.. Enumerable.Reverse(_pile)];
        set
        {
            _pile.Clear();
            _pile.AddRange(Enumerable.Reverse(value));
        }
    }

    /// <summary>Begins a new pile of these cards, whatever was left of the old one.</summary>
    public void SetCards(IEnumerable<string> cards)
    {
        _cards = [.. cards];
        _pile.Clear();
        Shuffle();
    }

    public string? Peek()
    {
        if (_pile.Count == 0) Shuffle();
        return _pile.LastOrDefault();
    }

    public string? Pop()
    {
        var card = Peek();
        if (card is not null) _pile.RemoveAt(_pile.Count - 1);
        return card;
    }

    private void Shuffle()
    {
        var left = _cards.ToList();
        while (left.Count > 0)
        {
            var index = random.Int(0, left.Count);
            _pile.Add(left[index]);
            left.RemoveAt(index);
        }
    }
}

/// <summary>Draws that are by chance one by one, and fair over a while.</summary>
public sealed class DeckSystem(PaxGameStaticModel data, IGlobalsSystem globals, World world)
{
    [NeedsRow("decks")] public const string RARE_TAGS = "RareTags", SHELTER_SICKNESS = "ShelterSickness";

    private const int Cards = 100;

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

    /// <summary>Fills the decks whose chances a designer sets.</summary>
    public void PrepareCustomDecks()
    {
        PrepareRareTags(bonus: 0);
        Prepare(SHELTER_SICKNESS, "sick", globals.GetFloat(SHELTER_SICKNESS_CHANCE));
    }

    /// <param name="bonus">What the practice has earned on top of the chance that the tables give.</param>
    public void PrepareRareTags(float bonus) => Prepare(RARE_TAGS, "rare", globals.GetFloat(RARE_TAG_BASE_CHANCE) + bonus);

    public void Dispose() => _decks.Clear();
    public string? PeekCard(string deckId) => Find(deckId)?.Peek();

    /// <summary>None, and a logged error, without such a deck or without any card in it.</summary>
    public string? DrawCard(string deckId)
    {
        if (Find(deckId) is not { } deck) return null;
        if (deck.Pop() is { } card) return card;
        world.Log.Error($"The deck {deckId} has no cards");
        return null;
    }

    /// <summary>
    /// Fills a deck with a hundred cards, of which that share is this one, and the rest "normal". Halves go to the even number.
    /// </summary>
    public void Prepare(string deckId, string card, float chance)
    {
        var count = (int)MathF.Round(Math.Clamp(chance, 0, 1) * Cards);
        PrepareCustomDeck(deckId, (card, count), ("normal", Cards - count));
    }

    public void PrepareCustomDeck(string deckId, params (string CardId, int Copies)[] cards)
    {
        if (data.decks.GetValueOrDefault(deckId) is not { } row)
            world.Log.Error($"could not find deck definition with id {deckId}");
        else if (!row.dynamic) world.Log.Error($"deck with id {deckId} is not dynamic");
        else _decks[deckId].SetCards(cards.SelectMany(card => Enumerable.Repeat(card.CardId, Math.Max(0, card.Copies))));
    }

    public DeckSaveModel GeneratePersistentModel() =>
        new() { decks = _decks.ToDictionary(pair => pair.Key, pair => pair.Value.Remaining) };

    /// <summary>Cards that a deck no longer has aren't dealt. What the game itself has filled was right when it was saved.</summary>
    public void LoadPersistentModel(DeckSaveModel saveModel)
    {
        foreach (var (id, pile) in saveModel.decks)
            if (data.decks.GetValueOrDefault(id) is { } row && _decks.GetValueOrDefault(id) is { } deck)
                deck.Remaining = row.dynamic ? pile : pile.FindAll(row.cards.Contains);
    }

    private DeckController? Find(string deckId)
    {
        if (_decks.GetValueOrDefault(deckId) is { } deck) return deck;
        world.Log.Error($"Could not find deck with id = {deckId}");
        return null;
    }
}
