namespace Torvane.Pax.Commerce;

public enum eTabbitOfferType
{
    UNKNOWN, CONSUMABLE, CONSUMABLE_PACK, TOKENS, RARE_GACHA, GEMS_PACK, MANAGER, TOKENS_DISCOUNT, LEGENDARY_GACHA,
}

/// <summary>An offer of the merchant as her screen shows it.</summary>
public sealed class GameTabbitOffer
{
    public string OfferId { get; init; } = "";
    public string Icon { get; init; } = "";
    public eTabbitOfferType Type { get; init; }

    /// <summary>"realmoney", or what the player has.</summary>
    public string Resource { get; set; } = "";

    /// <summary>The price as the player reads it. <see cref="Price"/> is the number, but for what the store sells.</summary>
    public string ResourceAmount { get; set; } = "";
    public double Price { get; set; }

    public string PriceText => Resource == TabbitStockUseCases.REAL_MONEY ? ResourceAmount
        : $"<sprite name={(Currency == eCurrencyType.GEMS ? "gem" : Resource)}> {ResourceAmount}";

    public eCurrencyType Currency => Resource switch
    {
        CurrencyService.GEMS_CURRENCY => eCurrencyType.GEMS,
        CurrencyService.TOKEN_CURRENCY => eCurrencyType.TOKENS,
        TabbitStockUseCases.REAL_MONEY => eCurrencyType.REAL_MONEY,
        _ => eCurrencyType.MONEY,
    };

    public string ResultResource { get; set; } = "";
    public string ResultResourceAmount { get; set; } = "";

    /// <summary>Of a skill, which one.</summary>
    public string ResultResourceId { get; set; } = "";
    public string ExternalId { get; init; } = "";

    /// <summary>A share of the old price; 0 for none.</summary>
    public float Discount { get; set; }
    public string RelatedInAppID { get; init; } = "";
    public bool IsGachaOffer { get; init; }
    public LawyerController? Doctor { get; init; }
}

public sealed class GameTabbitStock
{
    /// <summary>By their group, in the order in which she laid them out.</summary>
    public Dictionary<string, List<GameTabbitOffer>> Offers { get; } = [];
    public int DayGenerated { get; set; }
}
