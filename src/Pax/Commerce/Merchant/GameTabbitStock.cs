namespace Torvane.Pax.Commerce;

public enum eTabbitOfferType
{
    UNKNOWN, CONSUMABLE, CONSUMABLE_PACK, TOKENS, RARE_GACHA, GEMS_PACK, MANAGER, TOKENS_DISCOUNT, LEGENDARY_GACHA,
}

/// <summary>An offer of the merchant (<see cref="TabbitOffer"/>) with everything that her menu shows.</summary>
public sealed class GameTabbitOffer
{
    public string OfferId { get; init; } = "";
    public string Icon { get; init; } = "";
    public eTabbitOfferType Type { get; init; }

    /// <summary>What the player pays with: "realmoney" for products of the store, otherwise "money", "token" or "gems".</summary>
    public string Resource { get; set; } = "";

    /// <summary>The price as text. <see cref="PriceText"/> also has the icon of the currency.</summary>
    public string ResourceAmount { get; set; } = "";

    /// <summary>The price as a number; 0 for products of the store.</summary>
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

    /// <summary>The kind of goods that the player gets, such as "gems", "token", "consumable" (a skill) or "doctor" (a lawyer).</summary>
    public string ResultResource { get; set; } = "";
    public string ResultResourceAmount { get; set; } = "";

    /// <summary>If <see cref="ResultResource"/> is a skill, the skill's id.</summary>
    public string ResultResourceId { get; set; } = "";

    /// <summary>Id of the offer's row in `inApps` or `inGames`.</summary>
    public string ExternalId { get; init; } = "";

    /// <summary>The discount as a share of the old price, such as 0.2; 0 for none.</summary>
    public float Discount { get; set; }

    /// <summary>Id of the shop's product with the same content, whose price the menu shows as the old price. Empty if there is none.</summary>
    public string RelatedInAppID { get; init; } = "";
    public bool IsGachaOffer { get; init; }

    /// <summary>The offered lawyer; null if the offer is something else.</summary>
    public LawyerController? Doctor { get; init; }
}

/// <summary>The stock of one day (<see cref="TabbitStock"/>), as the merchant's menu shows it.</summary>
public sealed class GameTabbitStock
{
    /// <summary>The offers of each group, by the group's id. Each group is a row in the menu.</summary>
    public Dictionary<string, List<GameTabbitOffer>> Offers { get; } = [];

    /// <summary>The day of this stock, counted from the player's first day, which is 0.</summary>
    public int DayGenerated { get; set; }
}
