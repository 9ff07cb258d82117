namespace Pax.Tests.Game;

public sealed class DeckTests : IDisposable
{
    private readonly TestZones _city = new();
    private readonly DeckSystem _decks;

    public DeckTests()
    {
        _city.Data.decks["AAB"] = new() { id = "AAB", cards = ["A", "A", "B"] };
        _city.Data.decks["EMPTY"] = new() { id = "EMPTY" };
        _city.Data.decks["UNFILLED"] = new() { id = "UNFILLED", dynamic = true };
        _decks = NewDecks();
    }

    public void Dispose() => _city.Dispose();

    [Fact]
    public void A_deck_deals_each_of_its_cards_once_before_it_starts_again()
    {
        for (var round = 0; round < 20; round++)
        {
            Assert.Equal(_decks.PeekCard("AAB"), _decks.PeekCard("AAB"));
            Assert.Equal(["A", "A", "B"], Draw(_decks, "AAB", 3).Order());
        }
    }

    [Theory]
    [InlineData(0.015, 2)]
    [InlineData(0.125, 12)]
    [InlineData(0.375, 38)]
    [InlineData(1, 100)]
    public void Prepare_puts_as_many_rare_cards_into_a_deck_of_100_as_the_probability_demands(float chance, int rareCards)
    {
        Draw(_decks, DeckSystem.RARE_TAGS, 30);
        _decks.Prepare(DeckSystem.RARE_TAGS, "rare", chance);
        Assert.Equal(rareCards, Draw(_decks, DeckSystem.RARE_TAGS, 100).Count(card => card == "rare"));
    }

    [Fact]
    public void A_save_keeps_the_remaining_cards_of_a_deck_in_their_order()
    {
        Draw(_decks, DeckSystem.RARE_TAGS, 60);
        var save = _decks.GeneratePersistentModel();
        save.decks["GONE"] = ["X"];
        var later = NewDecks();
        later.LoadPersistentModel(save);
        Assert.Equal(Draw(_decks, DeckSystem.RARE_TAGS, 40), Draw(later, DeckSystem.RARE_TAGS, 40));
        Assert.Empty(_city.Errors);
    }

    /// <summary>The other cards keep their order.</summary>
    [Fact]
    public void A_saved_card_of_a_deck_is_not_dealt_if_it_has_since_been_removed_from_the_game_data()
    {
        var save = _decks.GeneratePersistentModel();
        save.decks["AAB"] = ["GONE", "B", "GONE", "A"];
        save.decks[DeckSystem.RARE_TAGS] = ["rare", "rare"];
        _decks.Prepare(DeckSystem.RARE_TAGS, "rare", 0);
        _decks.LoadPersistentModel(save);
        Assert.Equal(["B", "A"], Draw(_decks, "AAB", 2));
        Assert.Equal(["rare", "rare", "normal"], Draw(_decks, DeckSystem.RARE_TAGS, 3));
        save.decks["AAB"] = ["GONE"];
        _decks.LoadPersistentModel(save);
        Assert.Equal(["A", "A", "B"], Draw(_decks, "AAB", 3).Order());
    }

    [Fact]
    public void Drawing_a_card_from_an_unknown_or_empty_deck_logs_an_error_and_returns_nothing()
    {
        foreach (var deck in new[] { "UNKNOWN", "EMPTY", "UNFILLED" })
        {
            Assert.Null(_decks.DrawCard(deck));
            Assert.Contains(deck, Assert.Single(_city.Errors));
            _city.Errors.Clear();
        }
        Assert.Empty(_decks.GeneratePersistentModel().decks["UNFILLED"]);
        _decks.PrepareCustomDeck("AAB", ("C", 3));
        Assert.Single(_city.Errors);
        Assert.DoesNotContain("C", Draw(_decks, "AAB", 3));
    }

    private DeckSystem NewDecks()
    {
        var decks = new DeckSystem(_city.Data, new GlobalsSystem(_city.Data, _city.World), _city.World);
        decks.Initialize();
        return decks;
    }

    private static List<string?> Draw(DeckSystem decks, string deck, int count) =>
        [.. Enumerable.Range(0, count).Select(_ => decks.DrawCard(deck))];
}
