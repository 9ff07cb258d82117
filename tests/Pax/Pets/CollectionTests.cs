using Pax.Tests.Game;

namespace Pax.Tests.Pets;

public sealed class CollectionTests : IDisposable
{
    private readonly Practice _practice = new();

    public void Dispose() => _practice.Dispose();

    private PetsCollectionService Collection => _practice.Get<PetsCollectionService>();
    private PetsCollectionUIAdapter Screens => _practice.Get<PetsCollectionUIAdapter>();

    [Fact]
    public void The_pets_collection_begins_with_three_unlocked_pets_and_keeps_new_ones_after_a_restart()
    {
        string[] first = ["BEAGLE_01", "CHIHUAHUA_01", "PERSIAN_01"];
        Assert.Equal(first, Owned(_practice));
        Assert.Equal((true, false), (Collection.Unlock("HUSKY_01"), Collection.Unlock("HUSKY_01")));
        Collection.UnlockTrivia(ePetBreed.PUG, "PET_TRIVIA_PUG_1");
        var available = Collection.GetAvailablePetStaticModels(0).ToList();
        Assert.Superset(first.ToHashSet(), available.Select(row => row.id).ToHashSet());
        Assert.All(available, row => Assert.True(row.unlockedFromBeginning || row.visualReputationLevelRequired <= 1));

        using var folder = new TestFolder();
        using var earlier = new Practice(folder.FullName);
        earlier.Do(() => earlier.Get<PetsCollectionService>().Unlock("PUG_02"));
        using var later = earlier.Restart(folder.FullName);
        Assert.Equal([.. first, "PUG_02"], Owned(later));

        static IEnumerable<string> Owned(Practice practice) =>
            practice.Get<PetsCollectionService>().GetUnlockedPetStaticModels().Select(row => row.id).Order();
    }

    [Fact]
    public void Menus_show_a_breed_as_locked_until_its_base_skin_is_unlocked()
    {
        Assert.Equal(["Cats", "Dogs"], PetsCollectionUIAdapter.GetPetTypes().Select(Screens.GetPetTypeName));
        Assert.Equal((ePetType.DOG, ePetBreed.PUG), (Screens.GetPetTypeById("PUG_02"), Screens.GetPetBreedById("PUG_02")));
        Assert.Equal(("Pug", "PUG_02"), (Screens.GetBreedName(ePetBreed.PUG), Screens.GetPetIdForSKin(ePetBreed.PUG, "BLACK")));
        var breeds = PetsCollectionUIAdapter.GetPetTypes().SelectMany(Screens.GetPetBreedsOfType).ToList();
        Assert.Equal(breeds.Distinct(), breeds);
        Assert.All(breeds, breed => Assert.NotEqual("", Screens.GetCollectionSquareInfo(breed).portraitIcon));

        Collection.Unlock("PUG_02");
        Assert.Equal([false, true], Screens.GetBreedSkins(ePetBreed.PUG).Select(skin => skin.unlocked));
        Assert.Equal(("oro_ui_unidentified", false), Square());
        Collection.Unlock("PUG_01");
        Assert.Equal(("pet_pug_01", true), Square());
        Collection.UnlockTrivia(ePetBreed.PUG, "PET_TRIVIA_PUG_1");
        Assert.DoesNotContain("PET_", Assert.Single(Screens.GetBreedTriviaInfo(ePetBreed.PUG)).text);
        Assert.Equal(PetClips.Locked, Screens.GetPetRuntimeAnimator(PetsCollectionUIAdapter.LOCKED));
        Assert.Equal(PetClips.Of(ePetType.DOG, ePetSize.BIG, isWell: true), Screens.GetPetRuntimeAnimator("HUSKY_01"));
        Assert.Empty(_practice.Problems);

        Assert.Null(Screens.GetPetIdForSKin(ePetBreed.PUG, "GREEN"));
        Assert.False(Screens.GetCollectionSquareInfo(ePetBreed.ANY).unlocked);
        Screens.GetPetRuntimeAnimator("GONE");
        Assert.Equal(3, _practice.Problems.Count);

        (string, bool) Square()
        {
            var square = Screens.GetCollectionSquareInfo(ePetBreed.PUG);
            return (square.portraitIcon, square.unlocked);
        }
    }

    [Theory]
    [InlineData(eAdoptionTagType.DESIRED, true, 25)]
    [InlineData(eAdoptionTagType.DESIRED, false, 12)]
    [InlineData(eAdoptionTagType.UNDESIRED, true, -12)]
    [InlineData(eAdoptionTagType.DONT_CARE, false, 6)]
    [InlineData(eAdoptionTagType.LOCKED, true, 0)]
    public void The_adoption_points_for_a_tag_depend_on_its_rarity_and_on_the_wishes_of_the_family(eAdoptionTagType type, bool isRare, int score)
    {
        _practice.Get<PaxGameStaticModel>().GetPetModel("PUG_01")!.pointsMultiplier = 1.25f;
        var tags = _practice.Get<PetTagsUIAdapter>();
        Assert.Equal((12, score), (tags.GetAdoptionBaseScore("PUG_01"), tags.GetAdoptionTagScore("PUG_01", type, isRare)));
        var tag = new PetTagModel(new PetTagSaveModel { id = "TAG_01", isRare = isRare });
        Assert.Equal(Math.Max(0, 12 + 2 * score), tags.GetAdoptionTotalScoreByTags("PUG_01", [type, type], [tag, tag]));
        Assert.Equal("Balls", tags.GetTagName(tag.Id));
    }
}
