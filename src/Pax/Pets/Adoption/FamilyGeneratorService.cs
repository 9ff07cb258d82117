using Pax.Engine;
using Torvane.Modules.CollectionUtils;
using static Torvane.Globals.MiradorGlobalsConstants;

namespace Torvane.Pax.Pets;

/// <summary>
/// Draws who comes next, when, and what he wishes for. Part of it the guests of the garden love, so that there is hope.
/// </summary>
public sealed class FamilyGeneratorService(
    PaxGameStaticModel data, IGlobalsSystem globals, ReputationSystem reputation, DeckSystem decks,
    ShelterService shelter, PortraitCreationService portraits, World world)
{
    /// <summary>Where the tables don't say how long a place stays free.</summary>
    public const int DefaultRestockSeconds = 300;

    private const int MostDraws = 5;

    private int _lastFamilyIndex;

    public int GetNextId() => _lastFamilyIndex++;

    /// <summary>How many seconds a place stays free once its family has found somebody.</summary>
    public int GetRestockDelay()
    {
        var level = reputation.GetReputationLevel().visualLevel;
        var config = ReputationRows.Choose(data.adoptionRestockConfigs.Values, row => row.maxVisualReputationLevel, level);
        var card = config is null ? null : decks.DrawCard(config.deckId);
        if (data.adoptionRestocks.Values.FirstOrDefault(row => row.cardId == card) is { } restock)
            return world.Random.Int(restock.minValue, restock.maxValue);
        world.Log.Error($"could not find any restock for reputation {level} with cardId = {card}");
        return DefaultRestockSeconds;
    }

    /// <summary>None, and a logged error, where the tables have no wishes to draw.</summary>
    /// <param name="others">Who waits already, and should be told apart from the new one by name and face.</param>
    public FamilyModel? GenerateRandomFamily(params IReadOnlyCollection<FamilyModel> others)
    {
        if (DrawPetition() is not { } petition) return null;
        var (desired, undesired) = GenerateTags(petition);
        var (name, portrait) = DrawPerson();
        for (var draws = 1; draws < MostDraws && others.Any(IsAlike); draws++) (name, portrait) = DrawPerson();
        return new FamilyModel(GetNextId())
        {
            NameId = name, DesiredTags = desired, UndesiredTags = undesired, Portrait = portrait,
        };

        bool IsAlike(FamilyModel other) => (other.Gender, other.NameId) == (portrait.Gender, name)
            || other.Portrait.Layers.SequenceEqual(portrait.Layers);
    }

    private (int Name, PortraitModel Portrait) DrawPerson() =>
        (world.Random.Int(1, globals.GetInt(MAX_NAMES)), portraits.CreateRandomPortrait());

    private AdoptionPetitionStaticModel? DrawPetition()
    {
        var level = reputation.GetReputationLevel();
        if (ReputationRows.Choose(
            data.adoptionPetitionConfigs.Values, row => row.maxVisualReputationLevel, level.visualLevel) is not { } config)
        {
            world.Log.Error($"could not find any petitionconfig for reputation level = {level.level}");
            return null;
        }
        var card = decks.DrawCard(config.deckId);
        var petition = data.adoptionPetitions.Values.FirstOrDefault(row => row.cardId == card);
        if (petition is null) world.Log.Error($"could not find any petition with cardId = {card}");
        return petition;
    }

    /// <summary>Nothing is wished for twice, nor wished for and unwanted. With more wishes than tags, there are as many as tags.</summary>
    private (List<string> Desired, List<string> Undesired) GenerateTags(AdoptionPetitionStaticModel petition)
    {
        var desiredCount = world.Random.Int(petition.minDesiredTags, petition.maxDesiredTags);
        var undesiredCount = world.Random.Int(petition.minUndesiredTags, petition.maxUndesiredTags);
        var desiredKnown = (int)MathF.Ceiling(petition.repeatedDesiredTagRatio * desiredCount);
        var undesiredKnown = (int)MathF.Ceiling(petition.repeatedUndesiredTagRatio * undesiredCount);
        var loved = shelter.ShelterPets.SelectMany(pet => pet.PetModel.Tags).Select(tag => tag.Id).ToHashSet();
        var left = data.petTags.Keys.ToList();
        left.Shuffle(world.Random);
        var desired = new List<string>();
        var undesired = new List<string>();
        Take(desiredKnown, undesiredKnown, loved.Contains);
        Take(desiredCount, undesiredCount, static _ => true);
        return (desired, undesired);

        // In turns, so that neither list gets all that guests love.
        void Take(int desiredUntil, int undesiredUntil, Predicate<string> isPreferred)
        {
            while (left.Count > 0 && (desired.Count < desiredUntil || undesired.Count < undesiredUntil))
            {
                if (desired.Count < desiredUntil) TakeOne(desired, isPreferred);
                if (undesired.Count < undesiredUntil && left.Count > 0) TakeOne(undesired, isPreferred);
            }
        }

        void TakeOne(List<string> wishes, Predicate<string> isPreferred)
        {
            var place = Math.Max(0, left.FindIndex(isPreferred));
            wishes.Add(left[place]);
            left.RemoveAt(place);
        }
    }
}
