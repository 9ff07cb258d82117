using Pax.Engine;
using Torvane.Pax.Game.Zones;
using Torvane.UI;

namespace Torvane.Pax.Game.UI;

/// <summary>What a room is, in a line.</summary>
public sealed class RoomMenu : Menu
{
    private Label _description = null!;

    public void SetData(PaxZoneStaticModel zone)
    {
        var name = World.Texts.Get($"{zone.localizationKey}_NAME", "ZONES");
        Popup!.Title.Text = zone.visualIndex > 0 ? $"{name} {zone.visualIndex}" : name;
        Popup.Icon.Image = zone.headerIcon;
        _description.Text = World.Texts.Get($"{zone.localizationKey}_DESC", "ZONES");
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.BelowRoom, "", "map",
        ui.Panel(_description = ui.Label("Description", TextStyle.Message)));
}
