using Pax.Engine;
using Torvane.Core.Game.Utils;

namespace Torvane.Pax.Commerce;

/// <summary>What the merchant's screen asks about products of the store.</summary>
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

    /// <summary>Of a lawyer's draw only its gifts are told.</summary>
    public string GetName(GameTabbitOffer offer) => offer.Type switch
    {
        eTabbitOfferType.CONSUMABLE or eTabbitOfferType.CONSUMABLE_PACK =>
            skills.Find(offer.ResultResourceId) is { StaticModel: var skill } ? skillTexts.GetSkillName(skill) : "",
        eTabbitOfferType.MANAGER => GetManagerName(offer),
        eTabbitOfferType.TOKENS or eTabbitOfferType.TOKENS_DISCOUNT => world.Texts.Get("UI_MERCHANT_ROSETTES"),
        eTabbitOfferType.GEMS_PACK => world.Texts.Get("UI_SHOP_COINS"),
        _ => "",
    };

    /// <summary>As the store writes it; until that has opened, as the row has it.</summary>
    public string GetStorePrice(PaxInAppStaticModel product) =>
        shop.FindNativeInApp(product.id)?.price ?? MarbleStore.Write(product.pseudoprice);

    /// <summary>Without its discount; none where there isn't any.</summary>
    public string GetOldPrice(GameTabbitOffer offer) => offer.Discount is not (> 0 and < 1) ? ""
        : offer.Resource == TabbitStockUseCases.REAL_MONEY ? GetRelatedInAppPrice(offer)
        : (offer.Price / (1 - offer.Discount)).ToDotSeparated("N0");

    /// <summary>What the same costs in the shop.</summary>
    public string GetRelatedInAppPrice(GameTabbitOffer offer)
    {
        if (offer.Resource == TabbitStockUseCases.REAL_MONEY)
            return offer.RelatedInAppID != "" && data.GetInApp(offer.RelatedInAppID) is PaxInAppStaticModel related
                ? GetStorePrice(related) : "";
        world.Log.Error("#TABBIT UI ADAPTER# Can't get related InApp price from a non-InApp");
        return "";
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
