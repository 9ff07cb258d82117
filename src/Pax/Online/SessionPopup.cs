using Pax.Engine;
using Torvane.UI;

namespace Torvane.Online;

/// <summary>The player went on at another device: does he want to come back to this one?</summary>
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

        // The game behind it is over: no guide of it may hold this click back.
        World.Pointer.Filter = null;
        Show();
        GainFocus();
    }
}
