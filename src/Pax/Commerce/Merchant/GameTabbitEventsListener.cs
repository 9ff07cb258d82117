namespace Torvane.Pax.Commerce;

/// <summary>A new stock is news for the player.</summary>
public sealed class GameTabbitEventsListener(
    PaxUISystem screens, IPaxAnalyticsService analytics, TabbitStockUseCases stock, TabbitMenuController menu, GameSystem game)
    : ITabbitEventsListener
{
    /// <summary>It is saved at once: whoever was shown there has to be known if the game ends while she is paid.</summary>
    public void OnDailyStockGenerated()
    {
        stock.SetDailyStockWarningState(true);
        screens.MainMenu.Refresh();
        menu.SetWidgetsAsDirty();
        analytics.SendPaxEvent("GENERATED", ["Merchant"]);
        game.SaveGame(forceSave: true);
    }
}
