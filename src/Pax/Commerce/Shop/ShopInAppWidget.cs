using Pax.Engine;
using Torvane.Core;
using Torvane.Online;
using Torvane.UI;

namespace Torvane.Pax.Commerce;

/// <summary>Something on a shelf of the shop. It puts itself together when it is made, and is filled anew with each refresh.</summary>
public abstract class ShopBaseWidget : Component
{
    [Inject] protected readonly UIShopAdapter _shop = null!;
    [Inject] protected readonly PaxUISystem _uiSystem = null!;

    public virtual void Refresh() { }
}

/// <summary>Sells one product of the store. It shows what came; bringing it is up to others.</summary>
public class ShopInAppWidget : ShopBaseWidget
{
    [Inject] private readonly IResourcesEffectsService _effects = null!;

    /// <summary>With the finished purchase.</summary>
    public event Action<CallInApp>? onPurchaseDoneSuccessfully;

    /// <summary>The row that it sells.</summary>
    public string inAppStaticId { get; set; } = "";

    /// <summary>Where the player is asked, as reports name it.</summary>
    public string Context { get; set; } = "Shop";

    /// <summary>None for an id that the tables don't know.</summary>
    public PaxInAppStaticModel? InApp { get; private set; }
    public int GemsReward => _shop.GetGemsReward(InApp);
    public int BuildersReward => _shop.GetBuildersReward(InApp);
    public int InvestigatorsReward => _shop.GetInvestigatorsReward(InApp);
    public virtual bool IsAvailable => InApp is not null && _shop.IsInAppAvailable(inAppStaticId) && !_shop.HasAllInAppContent(InApp);

    protected BuyButton BuyButton { get; private set; } = null!;

    public override void Refresh()
    {
        RefreshInAppData();
        Object.ActiveSelf = CanBuy = IsAvailable;
    }

    /// <summary>Without a product of the store, the price stays as it was.</summary>
    public void RefreshInAppData()
    {
        InApp = _shop.GetInAppStaticModel(inAppStaticId);
        if (InApp is not null && _shop.GetNativeInApp(inAppStaticId) is { } product)
            BuyButton.SetPrice(product.price, _shop.IsOutOfReach(InApp));
    }

    public virtual void OnBuyButtonClicked() => PurchaseInApp(new InAppData(inAppStaticId, Context));
    protected void PurchaseInApp(InAppData data) => _shop.PurchaseInApp(data, OnPurchaseSuccessful);

    /// <summary>Gems fly from here to their counter. The account has them already: who has closed the game finds them there.</summary>
    protected virtual void OnPurchaseSuccessful(CallInApp call)
    {
        if (Object.IsDestroyed) return;
        if (GemsReward > 0) _effects.AddCurrencyAnimatedFromUiElement(eResourceType.GEMS, GemsReward, Object.Area!);
        else _uiSystem.Header.Refresh();
        World.Log.Tell(onPurchaseDoneSuccessfully, listener => listener(call), "A purchase");
        _shop.RefreshShopMenu();
    }

    /// <summary>The price is there while it can be paid.</summary>
    protected bool CanBuy { set => BuyButton.Object.ActiveSelf = value; }

    protected BuyButton MakeBuyButton(Layout ui) =>
        BuyButton = ui.Buy($"{Context}BuyButton_{inAppStaticId}", OnBuyButtonClicked, eCurrencyType.REAL_MONEY);
}

/// <summary>A pack or a sale on a shelf: it is reported that the player wants it, whether or not he pays.</summary>
public abstract class ShopOfferWidget : ShopInAppWidget
{
    [Inject] private readonly IAnalyticsProvider _analytics = null!;

    public override void OnBuyButtonClicked()
    {
        _analytics.SendEvent(new OfferEvent(inAppStaticId, OfferEvent.eOfferEventState.BUY_IN_SHOP));
        base.OnBuyButtonClicked();
    }
}
