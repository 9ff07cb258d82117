using Pax.Engine;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Pets;

/// <summary>What a family thinks of something that an animal loves.</summary>
public enum eAdoptionTagType { UNKNOWN = -1, LOCKED, DESIRED, UNDESIRED, DONT_CARE }

/// <summary>What screens say about an animal's tags, and how much they count for whoever might take it home.</summary>
public sealed class PetTagsUIAdapter(PaxGameStaticModel data, IGlobalsSystem globals, World world)
{
    public string GetTagName(string tagId) => world.Texts.Get($"{tagId}_NAME", "TAGS");

    /// <param name="unknown">How many are still to be found out, if it is one of them: it stands for all.</param>
    public string GetTagText(PetTagModel tag, int unknown) => tag.IsRevealed ? GetTagName(tag.Id)
        : string.Join("  ", Enumerable.Repeat(world.Texts.Get("TAG_LOCKED", "TAGS"), unknown));

    /// <summary>What is known, then one for all that isn't.</summary>
    public static List<PetTagModel> Gather(IReadOnlyList<PetTagModel> tags, out int unknown)
    {
        unknown = tags.Count(tag => !tag.IsRevealed);
        return [.. tags.Where(tag => tag.IsRevealed), .. tags.Where(tag => !tag.IsRevealed).Take(1)];
    }

    public float GetRareTagsMultiplier() => globals.GetFloat(ADOPTION_SCORE_TAG_RARE_MULTIPLIER);

    /// <summary>Of each thing that the guest loves, in its order. What it hasn't shown yet is locked.</summary>
    public static List<eAdoptionTagType> GetTagTypesForFamily(ShelterPetController pet, FamilyModel family) =>
        [.. pet.PetModel.Tags.Select(tag => GetTagType(tag, family))];

    public static eAdoptionTagType GetTagType(PetTagModel tag, FamilyModel? family) =>
        !tag.IsActive ? eAdoptionTagType.LOCKED
        : family?.DesiredTags.Contains(tag.Id) == true ? eAdoptionTagType.DESIRED
        : family?.UndesiredTags.Contains(tag.Id) == true ? eAdoptionTagType.UNDESIRED
        : eAdoptionTagType.DONT_CARE;

    public int GetAdoptionBaseScore(string petId) => Round(globals.GetInt(ADOPTION_SCORE_BASE_AMOUNT) * PointsOf(petId));

    public int GetAdoptionTagScore(string petId, eAdoptionTagType tagType, bool isRare)
    {
        var factor = tagType switch
        {
            eAdoptionTagType.UNKNOWN or eAdoptionTagType.LOCKED => 0,
            eAdoptionTagType.DESIRED => globals.GetFloat(ADOPTION_SCORE_TAG_DESIRED_MULTIPLIER),
            eAdoptionTagType.UNDESIRED => globals.GetFloat(ADOPTION_SCORE_TAG_UNDESIRED_MULTIPLIER),
            _ => globals.GetFloat(ADOPTION_SCORE_TAG_NEUTRAL_MULTIPLIER),
        };
        var score = factor * globals.GetInt(ADOPTION_SCORE_TAG_BASE_AMOUNT) * (isRare ? GetRareTagsMultiplier() : 1);
        return Round(score * PointsOf(petId));
    }

    /// <summary>Both lists run side by side. Nobody is worth less than nothing.</summary>
    public int GetAdoptionTotalScoreByTags(
        string petId, IEnumerable<eAdoptionTagType> tagTypes, IEnumerable<PetTagModel> tagModels) => Math.Max(0,
        GetAdoptionBaseScore(petId)
            + tagTypes.Zip(tagModels, (type, tag) => GetAdoptionTagScore(petId, type, tag.IsRare)).Sum());

    public int GetAdoptionTotalScoreByFamily(ShelterPetController pet, FamilyModel family) =>
        GetAdoptionTotalScoreByTags(pet.PetModel.TemplateId, GetTagTypesForFamily(pet, family), pet.PetModel.Tags);

    private float PointsOf(string petId) => data.GetPetModel(petId)?.pointsMultiplier ?? 0;

    /// <summary>Halves go to the even number.</summary>
    private static int Round(float score) => (int)MathF.Round(score);
}
