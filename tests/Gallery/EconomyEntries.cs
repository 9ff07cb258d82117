using Pax.Engine;
using Torvane.Pax.GameUi;

namespace Pax.Gallery;

/// <summary>What money buys, in a practice that has some.</summary>
public static class EconomyEntries
{
    /// <summary>The folder of a room: `folder RECEPTION`.</summary>
    public static Action<World> ShowFolder(string room) => UiEntries.PlayThen(game =>
    {
        game.Resolve<CurrencyService>().MoneyController.AddAmount(1000);
        game.Resolve<BaseRoomMenuController<BaseRoomMenu>>().ShowMenu(
            (BaseRoomController)game.Resolve<IZonesSystem>().Find(room)!);
    });
}
