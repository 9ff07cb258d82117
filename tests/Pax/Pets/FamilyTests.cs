using Pax.Tests.Game;

namespace Pax.Tests.Pets;

public sealed class FamilyTests : IDisposable
{
    private readonly Practice _practice = new();

    private PaxGameStaticModel Data => _practice.Get<PaxGameStaticModel>();

    public void Dispose()
    {
        Assert.Empty(_practice.Problems);
        _practice.Dispose();
    }

    /// <summary>Checks the pieces that are large enough to be seen in the city. Smaller ones, such as the nose, change nothing there.</summary>
    [Theory]
    [InlineData("BODY", 3)]
    [InlineData("HAIR", 20)]
    [InlineData("OUTFIT", 8)]
    [InlineData("BEARD", 4)]
    public void Each_large_piece_of_a_portrait_changes_the_look_of_the_person_in_the_city(string kind, int pieces)
    {
        var looks = Data.portraitPieces.Values.Where(piece => piece.categoryId.StartsWith(kind, StringComparison.Ordinal)).Select(piece =>
        {
            PortraitLayerModel[] layers = [new(0, piece.spriteId), new(1, $"family_hair_m_1_{piece.colorId.ToLowerInvariant()}")];
            return FamilyLooks.LikenessOf(new PortraitModel(eGender.ANY, layers));
        });
        Assert.Equal(pieces, looks.Distinct().Count());
    }

    [Fact]
    public void Random_portraits_have_all_necessary_pieces_in_matching_colours()
    {
        var portraits = _practice.Get<PortraitCreationService>();
        var pieces = Data.portraitPieces.Values.ToDictionary(piece => piece.spriteId);
        var men = 0;
        var beards = 0;
        for (var i = 0; i < 400; i++)
        {
            var face = portraits.CreateRandomPortrait();
            var shown = face.Layers.Select(layer => pieces[layer.SpriteId]).ToList();
            Assert.Single(shown.Select(piece => piece.skinColorId).Where(color => color != "").Distinct());
            Assert.Single(shown.Select(piece => piece.colorId).Where(color => color != "").Distinct());
            var kinds = shown.Select(piece => piece.categoryId.Split('_')[0]).ToList();
            Assert.Equal(["BODY", "HEAD", "OUTFIT", "EYEBROWS", "EYES", "HAIR", "MOUTH", "NOSE"], kinds.Where(kind => kind != "BEARD"));
            if (face.Gender == eGender.MALE) men++;
            if (kinds.Contains("BEARD")) beards++;
            Assert.DoesNotContain(shown, piece => piece.categoryId.EndsWith(face.Gender == eGender.MALE ? "_F" : "_M"));
            var saved = new PortraitModel(face.GeneratePersistentModel());
            Assert.Equal((face.Gender, face.Layers), (saved.Gender, saved.Layers.ToList()), (one, other) =>
                one.Gender == other.Gender && one.Layers.SequenceEqual(other.Layers));
        }
        Assert.InRange(men, 150, 250);
        Assert.InRange(beards, men / 4, men / 2);
    }

    [Theory]
    [InlineData(2, 2, 2)]
    [InlineData(2, 3, 2)]
    [InlineData(9, 10, 9)]
    public void A_family_has_as_many_different_wishes_as_its_table_row_demands_unless_there_are_too_few_tags(int min, int max, int count)
    {
        foreach (var petition in Data.adoptionPetitions.Values)
        {
            petition.minDesiredTags = min;
            petition.maxDesiredTags = max;
            petition.minUndesiredTags = min;
            petition.maxUndesiredTags = max;
        }
        for (var i = 0; i < 50; i++)
        {
            var family = _practice.Get<FamilyGeneratorService>().GenerateRandomFamily()!;
            Assert.Equal(Math.Min(2 * count, Data.petTags.Count), family.DesiredTags.Count + family.UndesiredTags.Count);
            Assert.InRange(family.DesiredTags.Count, Math.Min(count, Data.petTags.Count / 2), count);
            var wishes = family.DesiredTags.Concat(family.UndesiredTags).ToList();
            Assert.Equal(wishes.Distinct(), wishes);
            Assert.All(wishes, wish => Assert.Contains(wish, Data.petTags.Keys));
            Assert.InRange(family.NameId, 1, 30);
        }
    }

    [Fact]
    public void The_wishes_of_a_family_include_a_tag_of_a_shelter_pet()
    {
        AdoptionTests.Guest(_practice, "PUG_01", "TAG_05");
        foreach (var petition in Data.adoptionPetitions.Values)
        {
            petition.minDesiredTags = 3;
            petition.maxDesiredTags = 3;
            petition.repeatedDesiredTagRatio = 0.3f;
        }
        for (var i = 0; i < 20; i++)
            Assert.Contains("TAG_05", _practice.Get<FamilyGeneratorService>().GenerateRandomFamily()!.DesiredTags);
    }

    [Fact]
    public void Hidden_tags_of_a_shelter_pet_do_not_change_the_score_of_its_adoption()
    {
        var guest = AdoptionTests.Guest(_practice, "PUG_01", "TAG_01", "TAG_02", "TAG_03", "(TAG_04)");
        var family = new FamilyModel(0)
        {
            DesiredTags = ["TAG_01", "TAG_04"], UndesiredTags = ["TAG_02"], Portrait = new PortraitModel(eGender.FEMALE, []),
        };
        Assert.Equal(
            [eAdoptionTagType.DESIRED, eAdoptionTagType.UNDESIRED, eAdoptionTagType.DONT_CARE, eAdoptionTagType.LOCKED],
            PetTagsUIAdapter.GetTagTypesForFamily(guest, family));
        Assert.Equal(10 + 10 - 5 + 5, _practice.Get<PetTagsUIAdapter>().GetAdoptionTotalScoreByFamily(guest, family));
    }
}
