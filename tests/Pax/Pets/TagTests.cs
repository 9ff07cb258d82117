using Pax.Tests.Economy;

namespace Pax.Tests.Pets;

public sealed class TagTests : IInvestigationKnowledge, IDisposable
{
    private readonly TestEconomy _economy = new();
    private readonly PaxBonusesService _bonuses;
    private readonly HashSet<string> _research = [];

    public TagTests() => _bonuses = _economy.Services.Resolve<PaxBonusesService>();

    public void Dispose() => _economy.Dispose();

    bool IInvestigationKnowledge.IsInvestigationUnlocked(string id, int level) => _research.Contains(id);
    bool IInvestigationKnowledge.IsReputationReached(string id) => true;

    [Theory]
    [InlineData(0, new[] { 1, 2 })]
    [InlineData(0.5f, new[] { 2, 3 })]
    [InlineData(2, new[] { 3 })]
    public void A_bonus_raises_the_number_of_tags_that_animals_get(float bonus, int[] expected)
    {
        _economy.Research.UpdateBonus(this, "SHELTER_TAGS_COUNT_CHANCE", bonus);
        var generator = new PetTagGenerator(_economy.City.Data, _bonuses, _economy.City.World);
        var counts = new HashSet<int>();
        for (var i = 0; i < 300; i++)
        {
            var tags = generator.GenerateTags([new(3, 200), new(1, 50), new(2, 100)]);
            Assert.Equal(tags.Count, tags.DistinctBy(tag => tag.Id).Count());
            counts.Add(tags.Count);
        }
        Assert.Equal(expected, counts.Order());
    }

    [Fact]
    public void An_animal_never_gets_more_tags_than_the_table_has()
    {
        var generator = new PetTagGenerator(_economy.City.Data, _bonuses, _economy.City.World);
        Assert.Equal(_economy.City.Data.petTags.Count, generator.GenerateTags([new(99, 100)]).Count);
        Assert.Empty(generator.GenerateTags([]));
        Assert.Equal(2, _economy.City.Errors.Count);
    }

    [Fact]
    public void The_rarity_of_a_pets_tag_is_drawn_once_when_the_tag_is_revealed()
    {
        var data = _economy.City.Data;
        var world = _economy.City.World;
        var decks = new DeckSystem(data, new GlobalsSystem(data, world), world);
        decks.Initialize();
        decks.Prepare(DeckSystem.RARE_TAGS, "rare", 1);
        var unlock = new PetTagsUnlockService(decks, _bonuses, this);
        Assert.False(unlock.AreTagsDiscoveredInitially());
        _research.Add("STR_TAGS_DISCOVER");
        Assert.True(unlock.AreTagsDiscoveredInitially());
        var tag = new PetTagModel("TAG_01");
        Assert.Equal((true, false), (unlock.DiscoverTag(tag), unlock.DiscoverTag(tag)));
        Assert.Equal((true, false), (unlock.ActivateTag(tag), unlock.ActivateTag(tag)));
        Assert.False(unlock.RevealTag(tag));
        Assert.Equal(99, decks.GeneratePersistentModel().decks[DeckSystem.RARE_TAGS].Count);

        tag = new PetTagModel(tag.GenerateSaveModel());
        Assert.Equal((true, true, true, true), (tag.IsDiscovered, tag.IsRevealed, tag.IsActive, tag.IsRare));
    }
}
