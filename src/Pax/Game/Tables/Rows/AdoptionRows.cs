namespace Torvane.Oro.Adoption;

/// <summary>The deck to draw from up to a reputation.</summary>
public sealed class AdoptionRestockConfig
{
    public string id = "";
    public string deckId = "";
    public int maxVisualReputationLevel;
}

/// <summary>What a card means, in seconds.</summary>
public sealed class AdoptionRestockStaticModel
{
    public string id = "";
    public string cardId = "";
    public int minValue;
    public int maxValue;
}

/// <summary>The deck to draw from up to a reputation.</summary>
public sealed class AdoptionPetitionConfigStaticModel
{
    public string id = "";
    public string deckId = "";
    public int maxVisualReputationLevel;
}

/// <summary>How many tags a family likes and dislikes.</summary>
public sealed class AdoptionPetitionStaticModel
{
    public string key = "";
    public string cardId = "";
    public int minDesiredTags;
    public int maxDesiredTags;
    public int minUndesiredTags;
    public int maxUndesiredTags;
    public float repeatedDesiredTagRatio;
    public float repeatedUndesiredTagRatio;
}
