namespace Torvane.Pax.Commerce;

/// <summary>Tells the player of the merchant's new stock: by a badge on her button, and in her menu if that is open.</summary>
public sealed class GameTabbitEventsListener(
    PaxUISystem screens, IPaxAnalyticsService analytics, TabbitStockUseCases stock, TabbitMenuController menu, GameSystem game)
    : ITabbitEventsListener
{
    /// <summary>
    /// Also saves the game at once. If it is closed while the player pays for an offered lawyer, the next start needs the save to know who
    /// she was.
    /// </summary>
    public void OnDailyStockGenerated()
    {
        stock.SetDailyStockWarningState(true);
        screens.MainMenu.Refresh();
        menu.SetWidgetsAsDirty();
        analytics.SendPaxEvent("GENERATED", ["Merchant"]);
        game.SaveGame(forceSave: true);
    }
}
