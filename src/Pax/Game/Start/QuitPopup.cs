using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Asked before the game ends.</summary>
public sealed class QuitPopup : CorePopup
{
    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_QUIT_TITLE", "moon",
        ui.Panel(ui.Text("UI_QUIT_DESC", TextStyle.Message)),
        ui.Cards(
            closeButton = ui.Button("StayButton", "UI_NO", () => { }),
            ui.Button("QuitButton", "UI_YES", () => World.App.Quit(), Tone.Red)));
}
