using Pax.Engine;

namespace Torvane.UI;

/// <summary>Popup that tells the player why the game can't ask now whether it may collect data about him.</summary>
public sealed class ConsentErrorPopup : CorePopup
{
    private Label _label = null!;

    public Action? OnCloseButton { get; set; }

    public void ShowWithMessage(string message) => _label.Text = message;

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_CONSENT_TITLE", "megaphone",
        ui.Panel(_label = ui.Label("Message", TextStyle.Message)),
        ui.Button("ConsentErrorClose", "UI_ACCEPT", () => OnCloseButton?.Invoke(), Tone.Green));
}
