using Pax.Engine;

namespace Torvane.Pax.Commerce;

/// <summary>Opens the merchant's menu, and plays her animations there.</summary>
public sealed class TabbitMenuController(World world, IPaxAnalyticsService analytics)
    : MenuController<TabbitMenu>, IZoneFolder, ITabbitCounter
{
    private const string StockSeenDay = "TabbitStockGeneratedDay", Merchant = "Merchant";
    private const string GreetingClip = "saludo", SleepingClip = "duerme", ThankfulClip = "agradecido";
    private const float ChanceToSleep = 0.33f;

    private bool _isFirstAccess = true;

    [Inject] private readonly TabbitStockUseCases _stock = null!;
    [Inject] private readonly LawyerInfoPopupController _lawyerPopup = null!;

    /// <summary>Opens the menu if the zone is the merchant's stall. Returns false for other zones, and until the stall is built.</summary>
    public bool TryShowMenu(PaxZoneController zone)
    {
        if (zone is not TabbitZoneController { IsBuilt: true }) return false;
        ShowMenu();
        return true;
    }

    public Area? FindOffer(string offerId) => menu.IsVisible ? menu.FindOffer(offerId)?.Object.Area : null;

    /// <summary>Shows the new stock at once if the menu is open.</summary>
    public void SetWidgetsAsDirty()
    {
        if (_uiSystem.IsStacked(menu)) menu.SetData();
    }

    protected override void PreShow() => menu.Merchant.SetAnimationBool("selected", false);

    internal void OnMenuOpened()
    {
        if (_isFirstAccess) menu.Merchant.PlayAnimation(GreetingClip, crossFade: false);
        else if (world.Random.Float(0, 1) < ChanceToSleep) menu.Merchant.PlayAnimation(SleepingClip, crossFade: false);
        else menu.Merchant.PlayAnimation("idle", crossFade: true);
        _isFirstAccess = false;
        analytics.SendPaxEvent("OPENED", [Merchant]);
        ReportStockOncePerDay();
    }

    internal void OnOfferSelected(GameTabbitOffer offer)
    {
        world.Log.Info($"Tabbit offer selected: {offer.OfferId}");
        menu.Merchant.SetAnimationTrigger("wakeup");
        menu.Merchant.SetAnimationBool("selected", true);
    }

    internal void OnOfferUnselected()
    {
        world.Log.Info("Tabbit offer unselected");
        menu.Merchant.SetAnimationBool("selected", false);
    }

    internal void OnBackgroundButtonClicked() => menu.Merchant.SetAnimationTrigger("wakeup");

    internal void OnOfferPurchased(GameTabbitOffer offer)
    {
        world.Log.Info($"Tabbit offer purchased: {offer.OfferId}");
        menu.Merchant.SetAnimationBool("selected", false);
        menu.Merchant.PlayAnimation(ThankfulClip, crossFade: true);
        analytics.SendPaxEvent(offer.OfferId, [Merchant, "Purchase"]);
        if (offer.Doctor is { } lawyer) _lawyerPopup.WelcomeAndOfferOffice(lawyer);
    }

    private void ReportStockOncePerDay()
    {
        if (world.Preferences.GetInt(StockSeenDay, -1) == _stock.StockDay) return;
        world.Preferences.Set(StockSeenDay, _stock.StockDay);
        foreach (var offer in _stock.GetStock().Offers.Values.SelectMany(group => group))
            analytics.SendPaxEvent(offer.OfferId, [Merchant, "Shown"]);
    }
}
