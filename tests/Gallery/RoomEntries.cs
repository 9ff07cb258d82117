using Pax.Engine;
using Torvane.Online;
using Torvane.Pax.Economy;
using Torvane.Pax.Game;
using Torvane.Pax.GameUi;

namespace Pax.Gallery;

/// <summary>The rooms' folders, in a practice with enough money: `rooms office`.</summary>
public static class RoomEntries
{
    public static readonly Dictionary<string, Action<World>> Screens = new()
    {
        ["office"] = Tap("CONSULTATION_01"),
        ["reception"] = Tap("RECEPTION"),
        ["build"] = Tap("SURGERY_01"),
        ["film"] = UiEntries.PlayThen(game => game.Resolve<IVideoAdProvider>().ShowVideo(_ => { })),
        ["catalogue"] = UiEntries.PlayThen(game => game.Resolve<NewBuildingsMenuController>().ShowMenu()),
        ["site"] = UiEntries.PlayThen(game =>
        {
            var zone = Zone(game, "SHELF_FOOD");
            game.Resolve<CurrencyService>().MoneyController.AddAmount(1e6);
            game.Resolve<UIZonesAdapter>().LevelUpZone(zone);
            game.Resolve<IZoneMenus>().Open(zone);
        }),
    };

    private static Action<World> Tap(string zone) => UiEntries.PlayThen(game => game.Resolve<IZoneMenus>().Open(Zone(game, zone)));

    private static PaxZoneController Zone(Services game, string id) => (PaxZoneController)game.Resolve<IZonesSystem>().Find(id)!;
}
