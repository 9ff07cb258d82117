using Pax.Engine;
using Torvane.Core.Game.Utils;

namespace Torvane.Pax.Commerce;

/// <summary>Finds icons, names and prices for the offers in the merchant's menu.</summary>
public sealed class TabbitUIAdapter(
    IShopService shop, UIManagersAdapter managers, ISkillsSystem skills, UISkillAdapter skillTexts, PaxGameStaticModel data, World world)
{
    public string GetIcon(GameTabbitOffer offer) => offer.Type switch
    {
        eTabbitOfferType.CONSUMABLE or eTabbitOfferType.CONSUMABLE_PACK =>
            skills.Find(offer.ResultResourceId)?.StaticModel.iconName ?? offer.Icon,
        eTabbitOfferType.MANAGER => GetManagerIcon(offer),
        _ => offer.Icon,
    };

    /// <summary>The name of the goods. Empty for lawyers: the menu shows their talents instead.</summary>
    public string GetName(GameTabbitOffer offer) => offer.Type switch
    {
        eTabbitOfferType.CONSUMABLE or eTabbitOfferType.CONSUMABLE_PACK =>
            skills.Find(offer.ResultResourceId) is { StaticModel: var skill } ? skillTexts.GetSkillName(skill) : "",
        eTabbitOfferType.MANAGER => GetManagerName(offer),
        eTabbitOfferType.TOKENS or eTabbitOfferType.TOKENS_DISCOUNT => world.Texts.Get("UI_MERCHANT_ROSETTES"),
        eTabbitOfferType.GEMS_PACK => world.Texts.Get("UI_SHOP_COINS"), // Despite its key, the text is "Gems".
        _ => "",
    };

    /// <summary>The price text of the store, or the price from the table if the store hasn't opened.</summary>
    public string GetStorePrice(PaxInAppStaticModel product) =>
        shop.FindNativeInApp(product.id)?.price ?? MarbleStore.Write(product.pseudoprice);

    /// <summary>The price without the discount. Empty if the offer has no discount.</summary>
    public string GetOldPrice(GameTabbitOffer offer)
    {
        if (offer.Discount is <= 0 or >= 1) return "";
        if (offer.Resource == TabbitStockUseCases.REAL_MONEY) return GetRelatedInAppPrice(offer);
        return (offer.Price / (1 - offer.Discount)).ToDotSeparated("N0");
    }

    /// <summary>
    /// The price of the shop's product with the same content. Empty if there is none. Call this only for offers that are paid with marbles.
    /// </summary>
    public string GetRelatedInAppPrice(GameTabbitOffer offer)
    {
        if (offer.Resource != TabbitStockUseCases.REAL_MONEY)
        {
            world.Log.Error("#TABBIT UI ADAPTER# Can't get related InApp price from a non-InApp");
            return "";
        }
        if (offer.RelatedInAppID == "") return "";
        return data.GetInApp(offer.RelatedInAppID) is PaxInAppStaticModel related ? GetStorePrice(related) : "";
    }

    public string GetManagerIcon(GameTabbitOffer offer) => FindHelper(offer) is { } helper ? managers.GetManagerIcon(helper) : "";
    public string GetManagerName(GameTabbitOffer offer) => FindHelper(offer) is { } helper ? managers.GetManagerName(helper) : "";

    private PaxManagerStaticModel? FindHelper(GameTabbitOffer offer)
    {
        if (data.GetInApp(offer.ExternalId) is PaxInAppStaticModel { managers: [not ""] } pack
            && managers.GetFirstInAppManager(pack) is { } helper) return helper;
        world.Log.Error("#Shop# Manager not found or InApp related to a single manager defined with more than one manager");
        return null;
    }
}
