namespace Torvane.Pax.Commerce;

/// <summary>A new stock is news for the player.</summary>
public sealed class GameTabbitEventsListener(
    PaxUISystem screens, IPaxAnalyticsService analytics, TabbitStockUseCases stock, TabbitMenuController menu) : ITabbitEventsListener
{
    public void OnDailyStockGenerated()
    {
        stock.SetDailyStockWarningState(true);
        screens.MainMenu.Refresh();
        menu.SetWidgetsAsDirty();
        analytics.SendPaxEvent("GENERATED", ["Merchant"]);
    }
}
