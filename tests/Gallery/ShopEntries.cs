using Pax.Engine;
using Torvane.Core;
using Torvane.Online;
using Torvane.Pax.Commerce;
using Torvane.Pax.Economy;
using Torvane.Pax.Game;
using Torvane.Pax.GameUi;

namespace Pax.Gallery;

/// <summary>The shop at one of its shelves, on the second day, and the screens of sales: `shop COINS`, `shop sale`.</summary>
public static class ShopEntries
{
    public static readonly Dictionary<string, Action<World>> Screens =
        Enum.GetValues<ShopMenu.eFocusTarget>().ToDictionary(target => $"{target}", target => Play(game =>
            game.Resolve<ShopMenuController>().Show(target)));

    static ShopEntries()
    {
        foreach (var sale in new[] { "sale_boost", "sale_weekend" })
            Screens[sale] = Play(game => game.Resolve<SalesMenuController>().ShowMenu(game.Resolve<PaxSaleDynamicModelProvider>().FindSale(sale)!));
        Screens["buttons"] = Play(game => game.Resolve<PaxUISystem>().MainMenu.Refresh());
    }

    /// <summary>Two sales at once, the second for two minutes.</summary>
    private static Action<World> Play(Action<Services> action) => UiEntries.PlayThen(game =>
    {
        var now = game.Resolve<ServerTimeController>().GetServerTimestamp();
        game.Resolve<UserModel>().first_session = now - 3 * 86400;
        game.Resolve<World>().Preferences.Set("Pax_SessionCount", 9);
        game.Resolve<World>().Preferences.Set("TOTAL_VIDEOS_WATCHED", 99);
        foreach (var (id, seconds) in new[] { ("sale_boost", 100_000), ("sale_weekend", 120) })
            game.Resolve<PaxGameDynamicModel>().SetSale(id, new PaxSaleDynamicModel { id = id, in_app = id, start_time = now - 9, end_time = now + seconds });
        action(game);
    });
}
