using Pax.Engine;

namespace Torvane.Pax.Pets;

/// <summary>So many tags for a throw of the dice up to <paramref name="roll"/>.</summary>
public readonly record struct TagsGenerateInfo(int nTags, int roll);

/// <summary>Draws what an animal loves; nothing twice.</summary>
public sealed class PetTagGenerator(PaxGameStaticModel data, PaxBonusesService bonuses, World world)
{
    private const int Dice = 100;

    public List<PetTagModel> GenerateTags(IEnumerable<TagsGenerateInfo> generateInfo)
    {
        var rows = generateInfo.OrderBy(row => row.roll).ToList();
        if (rows.Count == 0)
        {
            world.Log.Error("Could not generate any tag");
            return [];
        }
        // The dice never show their highest number.
        var thrown = world.Random.Int(1, Dice) + bonuses.GetShelterTagsDiceRollBonus();
        var count = rows.Find(row => row.roll >= thrown) is { roll: > 0 } fitting ? fitting.nTags : rows[^1].nTags;
        var left = data.petTags.Keys.ToList();
        if (count > left.Count) world.Log.Error("tags pool list is empty!");
        var tags = new List<PetTagModel>();
        while (tags.Count < count && left.Count > 0)
        {
            var id = world.Random.Pick(left);
            left.Remove(id);
            tags.Add(new PetTagModel(id));
        }
        return tags;
    }
}

/// <summary>How the player gets to know what an animal loves. Each answers whether anything changed.</summary>
public sealed class PetTagsUnlockService(DeckSystem decks, PaxBonusesService bonuses, IInvestigationKnowledge research)
{
    [NeedsRow("investigations")] public const string DISCOVER = "STR_TAGS_DISCOVER", REVEALED = "STR_TAGS_REVEALED";

    /// <summary>With this research the player sees from the start how many things an animal loves.</summary>
    public bool AreTagsDiscoveredInitially() => research.IsInvestigationUnlocked(DISCOVER, level: 1);
    public int GetRevealedTagsAmount() => bonuses.GetRevealedTagsBonusAmount();

    public bool DiscoverTag(PetTagModel tag)
    {
        if (tag.IsDiscovered) return false;
        tag.Discover();
        return true;
    }

    /// <summary>Whether it is a rare one is drawn now, once.</summary>
    public bool RevealTag(PetTagModel tag)
    {
        if (tag.IsRevealed) return false;
        tag.Reveal(rare: decks.DrawCard(DeckSystem.RARE_TAGS) == "rare");
        return true;
    }

    public bool ActivateTag(PetTagModel tag)
    {
        if (tag.IsActive) return false;
        RevealTag(tag);
        tag.Activate();
        return true;
    }
}
