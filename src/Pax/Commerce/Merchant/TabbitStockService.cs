using Pax.Engine;

namespace Torvane.Pax.Commerce;

/// <summary>Lays out what the merchant sells on a day: some of each group, from sub-groups that are drawn.</summary>
public sealed class TabbitStockService(
    PaxGameStaticModel data, DeckSystem decks, TabbitLawyers lawyers, CurrencyService currencies, World world)
{
    private const string PREFIX_DECK_SUBGROUP = "Tabbit_";

    /// <param name="canBuy">Whether an offer of a sub-group can be had at all.</param>
    public TabbitStock GenerateStock(int day, Func<string, string, bool> canBuy)
    {
        var stock = new TabbitStock(day);
        foreach (var group in data.tabbitOfferGroups.Values)
        {
            var subGroups = FindSubGroups(data, group);
            var used = new HashSet<string>();
            for (var left = group.offersToPick; left > 0 && Draw(subGroups, used, canBuy) is var (subGroup, row); left--)
            {
                stock.offers.Add(CreateOffer(row, group.id, subGroup.id));
                used.Add(row.id);
                decks.DrawCard(group.deckId); // Nobody looks at the card: the save keeps what is left of the pile.
            }
        }
        return stock;
    }

    internal static List<TabbitOffersSubGroupStaticModel> FindSubGroups(PaxGameStaticModel data, TabbitOffersGroupStaticModel group) =>
        [.. data.tabbitOfferSubGroups.Values.Where(row => row.deckId.StartsWith(group.deckId, StringComparison.Ordinal))];

    /// <summary>By the number in its id, as 02_01.</summary>
    internal static bool IsIn(TabbitOffersSubGroupStaticModel subGroup, string offerId) =>
        offerId.Contains(NumberOf(subGroup));

    internal static string NumberOf(TabbitOffersSubGroupStaticModel subGroup) => subGroup.deckId.Replace(PREFIX_DECK_SUBGROUP, "");

    /// <summary>A sub-group that has nothing left is passed over for good; without any, there is none.</summary>
    private (TabbitOffersSubGroupStaticModel, TabbitOfferStaticModel)? Draw(
        List<TabbitOffersSubGroupStaticModel> subGroups, HashSet<string> used, Func<string, string, bool> canBuy)
    {
        while (subGroups.Count > 0)
        {
            var subGroup = world.Random.Pick(subGroups);
            var offers = data.tabbitOffers.Values
                .Where(row => IsIn(subGroup, row.id) && !used.Contains(row.id) && canBuy(row.id, subGroup.id)).ToList();
            if (offers.Count > 0) return (subGroup, world.Random.Pick(offers));
            subGroups.Remove(subGroup);
        }
        return null;
    }

    private TabbitOffer CreateOffer(TabbitOfferStaticModel row, string groupId, string subGroupId)
    {
        var offer = new TabbitOffer
        {
            Id = row.id, Icon = row.icon, Type = row.offerType, ExternalId = row.externalId, GroupId = groupId, SubGroupId = subGroupId,
        };
        if (offer.FindInApp(data) is { } product) offer.RelatedInAppID = product.relatedInAppID;
        else if (offer.FindInGame(data) is { } price)
            offer.DynamicPrice = Math.Round(currencies.MoneyController.Capacity * price.dynamicPriceValue / 100);
        if (lawyers.FindRecipe(row.externalId) is { } recipe)
        {
            offer.IsGacha = true;
            offer.Doctor = Invite(recipe);
        }
        return offer;
    }

    private DoctorGachaModel? Invite(string recipe)
    {
        if (lawyers.Create(recipe) is not { } lawyer) return null;
        return new DoctorGachaModel
        {
            id = lawyer.model.id, visualId = lawyer.paxModel.visualId, nameId = lawyer.paxModel.nameId, salary = lawyer.LawyerModel.baseSalary,
            attributes = [.. lawyer.LawyerModel.Attributes.Select(gift =>
                new DoctorGachaAttributeModel { id = gift.StaticModel.id, uniqueId = gift.UniqueID, value = gift.Value })],
        };
    }
}

/// <summary>The merchant can sell each of her offers: its id has the number of a sub-group that her menu can show.</summary>
internal sealed class TabbitOffersCheck : IContentCheck
{
    public void Run(ContentReport report)
    {
        var data = report.LoadTables();
        var subGroups = data.tabbitOfferGroups.Values.SelectMany(group => TabbitStockService.FindSubGroups(data, group)).ToList();
        foreach (var offer in report.RowsOf("tabbitOffers"))
            if (!subGroups.Exists(subGroup => TabbitStockService.IsIn(subGroup, offer.Name)))
                report.FaultIn("tabbitOffers", offer,
                    $"The id {offer.Name} must contain the number of a sub-group, or it is never sold: {string.Join(", ", subGroups.Select(TabbitStockService.NumberOf))}");
            else if (TabbitStockUseCases.FindType(offer.Name) == eTabbitOfferType.UNKNOWN)
                report.FaultIn("tabbitOffers", offer,
                    $"The id {offer.Name} must contain a number for which {nameof(TabbitStockUseCases)}.cs has a type, or the menu doesn't show it");
    }
}
