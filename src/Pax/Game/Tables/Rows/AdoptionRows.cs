
namespace Torvane.Pax.Game;

public sealed class AdoptionRestockConfig : ReputationDeckStaticModel;
public sealed class AdoptionPetitionConfigStaticModel : ReputationDeckStaticModel;

/// <summary>How long it takes until another family comes, in seconds: a card is drawn, and says from where to where.</summary>
public sealed class AdoptionRestockStaticModel
{
    public string id = "";
    public string cardId = "";
    public int minValue;
    public int maxValue;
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
