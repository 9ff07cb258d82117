using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A few words beside the city: what a room is, or who says hello.</summary>
public sealed class NoteMenu : PaxMenu
{
    private Label _text = null!;

    public override HeaderTabs Tabs => HeaderTabs.All;
    protected override bool ShouldHideMainMenuOnShow => false;

    public void Write(string icon, string title, string text) =>
        (Popup!.Icon.Image, Popup.Title.Text, _text.Text) = (icon, title, text);

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.BelowRoom, "", "map",
        ui.Panel(_text = ui.Label("Text", TextStyle.Message)));
}
