namespace Torvane.Pax.Game;

public sealed class TabbitOffersGroupStaticModel
{
    public string id = "";

    /// <summary>What the decks of its sub-groups begin with.</summary>
    public string deckId = "";

    /// <summary>A day.</summary>
    public int offersToPick;
}

public sealed class TabbitOffersSubGroupStaticModel
{
    public string id = "";
    public string deckId = "";
    public string cardId = "";
    public string repeatability = "";
}

public sealed class TabbitOfferStaticModel
{
    public string id = "";
    public string cardId = "";

    /// <summary>"InApp" or "InGame": the table in which <see cref="externalId"/> stands.</summary>
    public string offerType = "";
    public string externalId = "";
    public string icon = "";
}
