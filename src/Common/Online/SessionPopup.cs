using Pax.Engine;
using Torvane.UI;

namespace Torvane.Online;

/// <summary>Tells the player that he has logged in on another device, and has a button to go on here.</summary>
public sealed class SessionPopup : CorePopup, IInjected
{
    private Action? _onGoOn;

    [Inject] private readonly SessionGuard _sessionGuard = null!;

    void IInjected.OnInjected() => _sessionGuard.ShowPopup = Ask;

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_SESSION_TITLE", "key",
        ui.Panel(ui.Text("UI_SESSION_MESSAGE", TextStyle.Message)),
        ui.Button("GoOnButton", "UI_SESSION_BUTTON", () => Hide().OnComplete(() => _onGoOn?.Invoke()), Tone.Green));

    private void Ask(Action onGoOn)
    {
        _onGoOn = onGoOn;

        // A guide may have limited where the player can click. The game behind this popup has ended, so its guides don't matter any more.
        World.Pointer.Filter = null;
        Show();
        GainFocus();
    }
}
