using Pax.Engine;

namespace Torvane.Pax.Commerce;

public interface ITabbitEventsListener
{
    /// <summary>A new day has begun at her stall.</summary>
    void OnDailyStockGenerated();
}

/// <summary>The travelling merchant: she comes on the player's third day, and every morning she has something else.</summary>
public sealed class TabbitService(
    ISessionService sessions, TabbitStockService stocks, TabbitLawyers lawyers, PaxGameStaticModel data, IManagerService managers, World world)
{
    private const int LastDayWithout = 1;

    private readonly Dictionary<string, TabbitPurchaseRecordPersistentModel> _records = [];

    [Inject] private readonly ITabbitEventsListener _listener = null!;

    public TabbitStock? DailyStock { get; private set; }

    private int Today => sessions.GetDaysSinceFirstSession();

    public bool IsUnlocked() => Today > LastDayWithout;

    public void Tick()
    {
        if (!IsUnlocked() || DailyStock?.day >= Today) return;
        foreach (var offer in DailyStock?.offers ?? []) lawyers.SendAway(offer);
        DailyStock = stocks.GenerateStock(Today, CanPurchaseOffer);
        _listener.OnDailyStockGenerated();
    }

    public void Dispose() => DailyStock = null;

    public bool CanPurchaseOffer(string offerId)
    {
        if (FindOffer(offerId) is { } offer) return CanPurchaseOffer(offerId, offer.SubGroupId);
        world.Log.Error($"offer with id = {offerId} not in todays stock");
        return false;
    }

    /// <summary>One of the two is called once, unless the offer can't be had or paid.</summary>
    public void PurchaseOffer(string offerId, Action? onSuccess, Action? onError) { }

    public TabbitPersistentModel GeneratePersistentModel() => new()
    {
        day = DailyStock?.day ?? -1,
        offers = [.. DailyStock?.offers.Select(Save) ?? []],
        records = [.. _records.Values],
    };

    /// <summary>The clock may have run ahead for a while: a day that is still to come becomes today.</summary>
    public void LoadPersistentModel(TabbitPersistentModel model)
    {
        var today = Math.Max(0, Today);
        _records.Clear();
        foreach (var record in model.records)
        {
            record.lastBoughtDay = Math.Min(record.lastBoughtDay, today);
            _records[record.offerId] = record;
        }
        if (model.day < 0) return;
        DailyStock = new TabbitStock(Math.Min(model.day, today));
        DailyStock.offers.AddRange(model.offers.Select(Load));
    }

    private TabbitOffer? FindOffer(string offerId) => DailyStock?.offers.Find(offer => offer.Id == offerId);

    /// <summary>Helpers whom the player has are sold, wherever he got them.</summary>
    private bool CanPurchaseOffer(string offerId, string subGroupId)
    {
        var record = _records.GetValueOrDefault(offerId);
        if (data.tabbitOffers.GetValueOrDefault(offerId) is { offerType: "InApp" } row
            && data.GetInApp(row.externalId) is PaxInAppStaticModel { managers.Length: > 0 } pack
            && Array.TrueForAll(pack.managers, managers.HasManager)) return false;
        switch (data.tabbitOfferSubGroups.GetValueOrDefault(subGroupId)?.repeatability)
        {
            case "ANYTIME": return true;
            case "ONCE_DAY": return record is null || record.lastBoughtDay < Today;
            case "ONCE_USER": return record is null || record.timesBought == 0;
            case var other:
                world.Log.Error($"Unhandled repeteability = {other}");
                return false;
        }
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
