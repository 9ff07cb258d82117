using System.Globalization;
using Pax.Engine;
using Torvane.Core.Game.Utils;

namespace Torvane.Pax.Commerce;

/// <summary>Prepares the merchant's stock for her menu, and counts new offers for the badge on her button.</summary>
public sealed class TabbitStockUseCases(
    TabbitService merchant, TabbitLawyers lawyers, PaxGameStaticModel data, TabbitUIAdapter adapter, World world) : IAlertsCalculator
{
    public const string DAILY_TABBIT_WARNING = "Oro_Daily_Tabbit_Warning", REAL_MONEY = "realmoney";

    /// <summary>The type of the offers in each sub-group, by the sub-group's number.</summary>
    private static readonly Dictionary<string, eTabbitOfferType> s_types = new()
    {
        ["01_01"] = eTabbitOfferType.CONSUMABLE, ["02_01"] = eTabbitOfferType.CONSUMABLE_PACK,
        ["02_02"] = eTabbitOfferType.TOKENS, ["02_03"] = eTabbitOfferType.TOKENS, ["02_04"] = eTabbitOfferType.RARE_GACHA,
        ["03_01"] = eTabbitOfferType.GEMS_PACK, ["03_02"] = eTabbitOfferType.TOKENS_DISCOUNT,
        ["03_03"] = eTabbitOfferType.MANAGER, ["03_04"] = eTabbitOfferType.LEGENDARY_GACHA,
    };

    public bool HasStock => merchant.DailyStock is not null;

    /// <summary>The day of the stock, counted from the player's first day; −1 if the merchant hasn't come yet.</summary>
    public int StockDay => merchant.DailyStock?.day ?? -1;

    /// <summary>Returns today's offers, and treats them as seen: the badge on the merchant's button disappears.</summary>
    public GameTabbitStock GetStock()
    {
        var shown = new GameTabbitStock();
        if (merchant.DailyStock is not { } stock) return shown;
        foreach (var offer in stock.offers)
        {
            if (!shown.Offers.TryGetValue(offer.GroupId, out var group)) shown.Offers[offer.GroupId] = group = [];
            group.Add(CreateGameOffer(offer));
        }
        shown.DayGenerated = stock.day;
        SetDailyStockWarningState(active: false);
        return shown;
    }

    /// <summary>Whether the merchant has offers that the player hasn't seen yet.</summary>
    public bool GetDailyStockWarningState() => world.Preferences.GetInt(DAILY_TABBIT_WARNING) == 1;
    public void SetDailyStockWarningState(bool active) => world.Preferences.Set(DAILY_TABBIT_WARNING, active ? 1 : 0);

    /// <summary>Number of today's offers, or 0 after the player has seen them.</summary>
    public int CalculateNumberOfAlerts() => GetDailyStockWarningState() ? merchant.DailyStock?.offers.Count ?? 0 : 0;

    public eTabbitOfferType GetOfferType(string id)
    {
        var type = FindOfferType(id);
        if (type == eTabbitOfferType.UNKNOWN) world.Log.Error($"The sale with id {id} could not be classified as eTabbitOfferType");
        return type;
    }

    /// <summary>
    /// The type of an offer by its id: OFFER_02_01_C has the type of sub-group 02_01. UNKNOWN if the menu can't show that sub-group.
    /// </summary>
    internal static eTabbitOfferType FindOfferType(string id) =>
        id.Split('_') is [_, var group, var subGroup, ..] ? s_types.GetValueOrDefault($"{group}_{subGroup}") : eTabbitOfferType.UNKNOWN;

    private GameTabbitOffer CreateGameOffer(TabbitOffer offer)
    {
        var shown = new GameTabbitOffer
        {
            OfferId = offer.Id, Icon = offer.Icon, ExternalId = offer.ExternalId, RelatedInAppID = offer.RelatedInAppID,
            Type = GetOfferType(offer.Id), IsGachaOffer = offer.IsGacha, Doctor = offer.IsGacha ? lawyers.FindOrCreate(offer) : null,
        };
        if (offer.FindRowPaidWithMarbles(data) is { } product)
        {
            shown.Resource = REAL_MONEY;
            shown.ResourceAmount = adapter.GetStorePrice(product);
            shown.ResultResource = product.resource1;
            shown.ResultResourceAmount = FormatAmount(product.amount1);
            shown.ResultResourceId = product.externalId;
            shown.Discount = product.fakePercentDiscount / 100f;
        }
        else if (offer.FindRowPaidWithoutMarbles(data) is { } row)
        {
            shown.Price = offer.DynamicPrice > 0 ? offer.DynamicPrice : row.amount;
            shown.Resource = row.resource;
            shown.ResourceAmount = shown.Price.ToDotSeparated("N0");
            shown.ResultResource = row.result_resource;
            shown.ResultResourceAmount = FormatAmount(row.amount_result);
            shown.ResultResourceId = row.externalId;
            shown.Discount = row.fakeDiscount / 100f;
        }
        return shown;
    }

    private static string FormatAmount(int amount) => amount.ToString(CultureInfo.InvariantCulture);
}
