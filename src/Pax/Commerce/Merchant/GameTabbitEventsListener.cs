namespace Torvane.Pax.Commerce;

/// <summary>Tells the player of the merchant's new stock: by a badge on her button, and in her menu if that is open.</summary>
public sealed class GameTabbitEventsListener(
    PaxUISystem screens, IPaxAnalyticsService analytics, TabbitStockUseCases stock, TabbitMenuController menu, GameSystem game)
    : ITabbitEventsListener
{
    /// <summary>
    /// Refreshes the screens, and saves the new offers at once: if the game is closed while the player pays for a lawyer, the next start must
    /// know who she was.
    /// </summary>
    public void OnDailyStockGenerated()
    {
        stock.SetDailyStockWarningState(active: true);
        screens.MainMenu.Refresh();
        menu.SetWidgetsAsDirty();
        analytics.SendPaxEvent("GENERATED", ["Merchant"]);
        game.SaveGame(forceSave: true);
    }
}
