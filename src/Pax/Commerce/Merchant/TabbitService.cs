using Pax.Engine;

namespace Torvane.Pax.Commerce;

public interface ITabbitEventsListener
{
    /// <summary>A new day has begun at her stall.</summary>
    void OnDailyStockGenerated();
}

/// <summary>The travelling merchant: she comes on the player's third day, and every morning she has something else.</summary>
public sealed class TabbitService(
    ISessionService sessions, TabbitStockService stocks, TabbitPurchasesService purchases, TabbitLawyers lawyers, PaxGameStaticModel data,
    World world)
{
    private const int LastDayWithout = 1;

    [Inject] private readonly ITabbitEventsListener _listener = null!;

    public TabbitStock? DailyStock { get; private set; }

    private int Today => sessions.GetDaysSinceFirstSession();

    public bool IsUnlocked() => Today > LastDayWithout;

    public void Tick()
    {
        if (!IsUnlocked() || DailyStock?.day >= Today) return;
        foreach (var offer in DailyStock?.offers ?? []) lawyers.SendAway(offer);
        DailyStock = stocks.GenerateStock(Today, purchases.CanPurchaseOffer);
        _listener.OnDailyStockGenerated();
    }

    public void Dispose() => DailyStock = null;

    public bool CanPurchaseOffer(string offerId) =>
        FindOffer(offerId) is { } offer && purchases.CanPurchaseOffer(offerId, offer.SubGroupId);

    /// <summary>One of the two is called once; neither when it can't be had, or there are too few coins or rosettes.</summary>
    public void PurchaseOffer(string offerId, Action? onSuccess, Action? onError)
    {
        if (CanPurchaseOffer(offerId)) purchases.PurchaseOffer(FindOffer(offerId)!, onSuccess, onError);
        else world.Log.Error($"Offer with id {offerId} can not be bought");
    }

    public TabbitPersistentModel GeneratePersistentModel() => new()
    {
        day = DailyStock?.day ?? -1,
        offers = [.. DailyStock?.offers.Select(Save) ?? []],
        records = purchases.GeneratePersistentModel(),
    };

    /// <summary>
    /// The clock may have run ahead for a while: a day that is still to come becomes today. What the tables don't know any more is gone.
    /// </summary>
    public void LoadPersistentModel(TabbitPersistentModel model)
    {
        purchases.LoadPersistentModel(model.records);
        if (model.day < 0) return;
        DailyStock = new TabbitStock(Math.Min(model.day, Today));
        DailyStock.offers.AddRange(model.offers.Where(offer => data.tabbitOffers.ContainsKey(offer.id)).Select(Load));
    }

    private TabbitOffer? FindOffer(string offerId)
    {
        if (DailyStock?.offers.Find(offer => offer.Id == offerId) is { } offer) return offer;
        world.Log.Error($"offer with id = {offerId} not in todays stock");
        return null;
    }

    private static TabbitOfferPersistentModel Save(TabbitOffer offer) => new()
    {
        id = offer.Id, icon = offer.Icon, externalId = offer.ExternalId, type = offer.Type, groupId = offer.GroupId,
        subGroupId = offer.SubGroupId, relatedInAppID = offer.RelatedInAppID, dynamicPrice = offer.DynamicPrice, isGacha = offer.IsGacha,
        doctorGacha = offer.Doctor is not { } lawyer ? null : new DoctorGachaPersistentModel
        {
            visualId = lawyer.visualId, nameId = lawyer.nameId, salary = lawyer.salary,
            attributes = [.. lawyer.attributes.Select(gift =>
                new DoctorGachaAttributePersistentModel { id = gift.id, uniqueId = gift.uniqueId, value = gift.value })],
        },
    };

    private static TabbitOffer Load(TabbitOfferPersistentModel saved) => new()
    {
        Id = saved.id, Icon = saved.icon, ExternalId = saved.externalId, Type = saved.type, GroupId = saved.groupId,
        SubGroupId = saved.subGroupId, RelatedInAppID = saved.relatedInAppID, DynamicPrice = saved.dynamicPrice, IsGacha = saved.isGacha,
        Doctor = saved.doctorGacha is not { } lawyer ? null : new DoctorGachaModel
        {
            visualId = lawyer.visualId, nameId = lawyer.nameId, salary = lawyer.salary,
            attributes = [.. lawyer.attributes.Select(gift =>
                new DoctorGachaAttributeModel { id = gift.id, uniqueId = gift.uniqueId, value = gift.value })],
        },
    };
}
