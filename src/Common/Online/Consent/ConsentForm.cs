using Pax.Engine;
using Torvane.UI;

namespace Torvane.Online;

public enum eConsentStatus { NOT_REQUIRED, REQUIRED, OBTAINED, DENIED }

/// <summary>
/// Whether the player allows analytics to collect data about him. If the server runs inside the game, no data leaves this computer, and he
/// isn't asked.
/// </summary>
public sealed class ConsentInformation(World world, bool isRequired)
{
    private const string Key = "ConsentStatus";

    public eConsentStatus Status
    {
        get => isRequired ? (eConsentStatus)world.Preferences.GetInt(Key, (int)eConsentStatus.REQUIRED) : eConsentStatus.NOT_REQUIRED;
        set => world.Preferences.Set(Key, (int)value);
    }
}

/// <summary>Popup that asks the player whether analytics may collect data about him. The game doesn't change with his answer.</summary>
public sealed class ConsentForm : CorePopup
{
    private TaskCompletionSource<bool> _answer = new();

    public Task<bool> Ask()
    {
        _answer = new TaskCompletionSource<bool>();
        Show();
        GainFocus();
        return _answer.Task;
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_CONSENT_TITLE", "megaphone",
        ui.Panel(ui.Text("UI_CONSENT_MESSAGE", TextStyle.Message)),
        ui.Cards(
            ui.Button("ConsentReject", "UI_NO", () => Answer(false)),
            ui.Button("ConsentConfirm", "UI_YES", () => Answer(true), Tone.Green)));

    private void Answer(bool isGiven) => Hide().OnComplete(() => _answer.TrySetResult(isGiven));
}

/// <summary>Shows <see cref="ConsentForm"/> if the player has to be asked and hasn't answered yet, and waits for his answer.</summary>
public sealed class TaskConsentForm : Core.Task, IInjected
{
    [Inject] private readonly ConsentInformation _consent = null!;

    public ConsentForm form { get; set; } = null!;

    void IInjected.OnInjected() => form.Initialize();

    protected override void DoStart()
    {
        if (_consent.Status == eConsentStatus.REQUIRED) CompleteAfter(Ask);
        else Complete();
    }

    private async AsyncTask Ask() => _consent.Status = await form.Ask() ? eConsentStatus.OBTAINED : eConsentStatus.DENIED;
}
