using Pax.Engine;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

/// <summary>The merchant's counter on the screen: what is bought there flies out of its offer.</summary>
public interface ITabbitCounter
{
    /// <summary>Where an offer lies on the screen; null while nobody looks at it.</summary>
    Area? FindOffer(string offerId);
}

/// <summary>
/// Pays for what the merchant sells, brings it, and remembers it. Coins and rosettes are taken here; all else goes through the shop,
/// and what is paid there comes however the game ends.
/// </summary>
public sealed class TabbitPurchasesService(
    PaxGameStaticModel data, ISessionService sessions, CurrencyService currencies, TabbitLawyers merchantsLawyers,
    LawyersSystem lawyers, IManagerService managers, World world, GameSystem game, IAnalyticsProvider analytics,
    AnalyticToolsService analyticTools)
{
    private const string Context = "Tabbit";

    private readonly Dictionary<string, TabbitPurchaseRecordPersistentModel> _records = [];

    /// <summary>What the player chose last, and on which day: it may come after midnight.</summary>
    private (TabbitOffer Offer, int Day)? _chosen;

    [Inject] private readonly TabbitService _merchant = null!;
    [Inject] private readonly PurchasesService _purchases = null!;
    [Inject] private readonly IConsumableClaimService _skills = null!;
    [Inject] private readonly ITabbitCounter _counter = null!;
    [Inject] private readonly IResourcesEffectsService _effects = null!;

    private int Today => sessions.GetDaysSinceFirstSession();

    /// <summary>Helpers whom the player has are sold, wherever he got them.</summary>
    public bool CanPurchaseOffer(string offerId, string subGroupId)
    {
        if (HasHelpers(offerId)) return false;
        var record = _records.GetValueOrDefault(offerId);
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

    /// <summary>One of the two is called once; neither when there are too few coins or rosettes.</summary>
    public void PurchaseOffer(TabbitOffer offer, Action? onSuccess, Action? onError)
    {
        _chosen = (offer, Today);
        if (offer.FindInApp(data) is { } product)
            _purchases.PurchaseInApp(new InAppData(product.id, Context), _ => onSuccess?.Invoke(), onError, onError);
        else if (offer.FindInGame(data) is not { } row)
        {
            world.Log.Error($"Unhandled offerType = {offer.Type}");
            onError?.Invoke();
        }
        else if (currencies.GetCurrencyController(row.resource) is not { } currency)
            _purchases.PurchaseInGame(new InGameData(row.id, Context), () =>
            {
                ReportPrice(offer, row);
                onSuccess?.Invoke();
            }, onError, onError);
        else if (currency.SpendAmount(offer.DynamicPrice > 0 ? offer.DynamicPrice : row.amount))
        {
            ReportPrice(offer, row);
            Bring(row.id);
            game.SaveGame(forceSave: true);
            onSuccess?.Invoke();
        }
        else world.Log.Info($"Not enough local currency to buy offer with id = {offer.Id}");
    }

    /// <summary>
    /// What a row gives arrives, and counts as bought in the same save, on the day on which it was chosen or, before this start, paid. Of
    /// lawyers, whoever was shown comes; after her, or if the game began anew on another day, somebody like her. What else the store sells
    /// is brought by its order.
    /// </summary>
    public void Bring(string rowId, int? paidAt = null)
    {
        var (offer, day) = _chosen is { } chosen && chosen.Offer.ExternalId == rowId
            ? chosen : (_merchant.DailyStock?.offers.Find(offer => offer.ExternalId == rowId), sessions.GetDaysSinceFirstSession(paidAt));
        if (offer is not null) IncreaseRecord(offer.Id, day);
        if (merchantsLawyers.FindRecipe(rowId) is { } recipe)
        {
            var shown = offer is null ? null : merchantsLawyers.FindOrCreate(offer);
            var lawyer = shown is { LawyerModel.hired: false } ? shown : merchantsLawyers.Create(recipe);
            if (lawyer is not null) lawyers.AddLawyer(lawyer, ignoreCapacityLimit: true);
        }
        else if (data.inGames.GetValueOrDefault(rowId) is OroInGameStaticModel row) Bring(row, offer?.Id ?? rowId);
    }

    private void Bring(OroInGameStaticModel row, string itemId)
    {
        switch (row.result_resource)
        {
            case "consumable":
                _skills.ClaimConsumable(row.externalId, row.amount_result, _counter.FindOffer(itemId));
                analytics.SendEvent(new GainConsumableEvent(
                    GainConsumableEvent.eGainConsumableCategory.TABBIT, row.externalId, analyticTools.Rank, row.amount_result));
                break;
            case CurrencyService.TOKEN_CURRENCY:
                _effects.AddCurrencyAnimatedFromUiElement(eResourceType.TOKENS, row.amount_result, _counter.FindOffer(itemId));
                analytics.SendEvent(new ResourceEvent(
                    ResourceEvent.EType.Addition, Context, itemId, row.amount_result, CurrencyService.TOKEN_CURRENCY));
                analytics.SendEvent(new GainTokensEvent(
                    GainTokensEvent.eGainTokensCategory.TABBIT, itemId, analyticTools.Rank, row.amount_result));
                break;
        }
    }

    public List<TabbitPurchaseRecordPersistentModel> GeneratePersistentModel() => [.. _records.Values];

    /// <summary>The clock may have run ahead for a while: a day that is still to come becomes today.</summary>
    public void LoadPersistentModel(List<TabbitPurchaseRecordPersistentModel> records)
    {
        _records.Clear();
        foreach (var record in records)
        {
            record.lastBoughtDay = Math.Min(record.lastBoughtDay, Today);
            _records[record.offerId] = record;
        }
    }

    private bool HasHelpers(string offerId) => data.tabbitOffers.GetValueOrDefault(offerId) is { offerType: "InApp" } row
        && data.GetInApp(row.externalId) is PaxInAppStaticModel { managers.Length: > 0 } pack
        && Array.TrueForAll(pack.managers, managers.HasManager);

    private void IncreaseRecord(string offerId, int day)
    {
        if (!_records.TryGetValue(offerId, out var record)) record = _records[offerId] = new() { offerId = offerId };
        record.timesBought++;
        record.lastBoughtDay = day;
    }

    /// <summary>Not for coins, which are spent all the time.</summary>
    private void ReportPrice(TabbitOffer offer, OroInGameStaticModel row)
    {
        if (row.resource == CurrencyService.MONEY_CURRENCY) return;
        analytics.SendEvent(new ResourceEvent(ResourceEvent.EType.Substraction, Context, row.result_resource, row.amount, row.resource));
        analytics.SendEvent(new SpendGemsEvent(SpendGemsEvent.eSpendGamesEventType.TABBIT, offer.Id, analyticTools.Rank, row.amount));
    }
}
