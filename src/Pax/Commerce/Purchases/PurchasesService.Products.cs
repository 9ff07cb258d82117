using Pax.Engine;
using Torvane.Online;

namespace Torvane.Pax.Commerce;

public sealed partial class PurchasesService
{
    public const string GEMS_BUILDER_INGAME_ID = "builder", GEMS_INVESTIGATOR_INGAME_ID = "investigator";
    private const string ShopContext = "SHOP";
    private const int SecondsBetweenTokenSpins = 24 * 3600;

    /// <summary>Offers for gems of which nobody gets a second one.</summary>
    private readonly HashSet<string> _boughtOnce = [];
    private int _nextTokenSpinTime;

    [Inject] private readonly PaxGameStaticModel _data = null!;
    [Inject] private readonly InAppSystem _inApps = null!;
    [Inject] private readonly InGameSystem _inGames = null!;
    [Inject] private readonly INativeInAppSystem _store = null!;
    [Inject] private readonly IBuildersService _builders = null!;
    [Inject] private readonly InvestigationSystem _investigations = null!;
    [Inject] private readonly AccountPurchases _accountPurchases = null!;
    [Inject] private readonly ServerTimeController _serverTime = null!;

    /// <summary>Something was bought for gems that may be had only once.</summary>
    public event Action? Bought;

    public bool HasBoughtGemsBuilder => HasBought(GEMS_BUILDER_INGAME_ID);
    public bool HasBoughtGemsInvestigator => HasBought(GEMS_INVESTIGATOR_INGAME_ID);
    public int GemsBuilderCost => GetInGame(GEMS_BUILDER_INGAME_ID)?.amount ?? 0;
    public int GemsInvestigatorCost => GetInGame(GEMS_INVESTIGATOR_INGAME_ID)?.amount ?? 0;

    /// <summary>In seconds; not above 0 once it is ready.</summary>
    public int TimeUntilNextTokenSpin => _nextTokenSpinTime - _serverTime.GetServerTimestamp();
    public bool IsTokenSpinReady => TimeUntilNextTokenSpin <= 0;

    /// <param name="at">In the server's time; null for now. There may have been a later one since.</param>
    public void OnTokenSpinPurchased(int? at = null) =>
        _nextTokenSpinTime = Math.Max(_nextTokenSpinTime, (at ?? _serverTime.GetServerTimestamp()) + SecondsBetweenTokenSpins);

    public OroInGameStaticModel? GetInGame(string id) => _data.GetInGame(id) as OroInGameStaticModel;
    public bool CanAffordPrice(string resource, int amount) => _currencyService.CanAffordPrice(resource, amount);

    /// <summary>As the store writes it, or will once it has opened.</summary>
    public string GetInAppPrice(string inAppSKU) => _store.nativeInApps.TryGetValue(inAppSKU, out var product) ? product.price
        : _data.GetInApp(inAppSKU) is { } row ? MarbleStore.Write(row.pseudoprice) : "-";

    /// <summary>One of the three is called once.</summary>
    public void PurchaseInApp(InAppData inAppData, Action<CallInApp>? success = null, Action? fail = null, Action? cancel = null)
    {
        if (_data.GetInApp(inAppData.id) is { } row)
            Pay<CallInApp>(answer => _inApps.Purchase(row, inAppData.context, new OnPurchaseEnds(answer)), success, fail, cancel);
        else Refuse($"could not find InApp with id = {inAppData.id}", fail);
    }

    /// <summary>One of the three is called once. What it brings is there by then.</summary>
    public void PurchaseInGame(InGameData inGameData, Action? success = null, Action? fail = null, Action? cancel = null)
    {
        if (GetInGame(inGameData.id) is { } row)
            PayFromAccount<CallInGame>(answer => _inGames.Purchase(row, inGameData.context, new OnInGamePurchaseEnds(answer)),
                OnBought, fail, cancel);
        else Refuse($"could not find InGame with id = {inGameData.id}", fail);

        void OnBought(CallInGame _)
        {
            _accountPurchases.HandOver(new Goods(Goods.Offer, 1, row.id));
            success?.Invoke();
        }
    }

    public void PurchaseInGameWithGems(InGameData inGameData)
    {
        if (GetInGame(inGameData.id) is not { } row) world.Log.Error($"could not find InGame with id = {inGameData.id}");
        else if (CanAffordPrice(row.resource, row.amount)) PurchaseInGame(inGameData, () => OnInGamePurchased(row));
        else if (row.resource == CurrencyService.GEMS_CURRENCY) _screens.OfferGems();
        else world.Log.Error($"not enough currency of type = {row.resource}");
    }

    public void PurchaseBuilderWithGems()
    {
        if (HasBoughtGemsBuilder) world.Log.Warning("a builder has already been purchased with gems");
        else if (_builders.HasMaxBuilders) world.Log.Warning("cant buy any more builders");
        else PurchaseInGameWithGems(new InGameData(GEMS_BUILDER_INGAME_ID, ShopContext));
    }

    public void PurchaseInvestigatorWithGems()
    {
        if (HasBoughtGemsInvestigator) world.Log.Warning("an investigator has already been purchased with gems");
        else if (_investigations.HasMaxInvestigators) world.Log.Warning("cant buy any more investigators");
        else PurchaseInGameWithGems(new InGameData(GEMS_INVESTIGATOR_INGAME_ID, ShopContext));
    }

    internal void Save(PurchasesPersistentModel record)
    {
        record.hasBoughtGemsBuilder = HasBoughtGemsBuilder;
        record.hasBoughtGemsInvestigator = HasBoughtGemsInvestigator;
        record.nextTokenSpinTime = _nextTokenSpinTime;
    }

    /// <summary>After a clock that ran ahead, the draw for rosettes waits a day and no longer.</summary>
    internal void Load(PurchasesPersistentModel record)
    {
        if (record.hasBoughtGemsBuilder) _boughtOnce.Add(GEMS_BUILDER_INGAME_ID);
        if (record.hasBoughtGemsInvestigator) _boughtOnce.Add(GEMS_INVESTIGATOR_INGAME_ID);
        _nextTokenSpinTime = Math.Min(record.nextTokenSpinTime, _serverTime.GetServerTimestamp() + SecondsBetweenTokenSpins);
    }

    /// <summary>
    /// Whether an offer was bought that is had only once. The account tells it also if the game was killed before it could save. It
    /// forgets that after a while, the game doesn't.
    /// </summary>
    private bool HasBought(string offerId)
    {
        if (_accountPurchases.HasBought(offerId)) _boughtOnce.Add(offerId);
        return _boughtOnce.Contains(offerId);
    }

    private void OnInGamePurchased(OroInGameStaticModel row)
    {
        _analytics.SendEvent(new ResourceEvent(ResourceEvent.EType.Substraction, "Shop", row.result_resource, row.amount, row.resource));
        _boughtOnce.Add(row.id);
        Bought?.Invoke();
    }

    private void Refuse(string reason, Action? fail)
    {
        world.Log.Error(reason);
        fail?.Invoke();
    }
}
