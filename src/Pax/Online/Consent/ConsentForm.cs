using Pax.Engine;
using Torvane.UI;

namespace Torvane.Online;

public enum eConsentStatus { NOT_REQUIRED, REQUIRED, OBTAINED, DENIED }

/// <summary>
/// Whether others may learn from how the player plays. As long as the server is inside the game nothing leaves this machine, and
/// nobody is asked.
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

/// <summary>Asks the player whether the server may learn from how he plays. The game is the same with either answer.</summary>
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

/// <summary>Runs before anything is sent, and lasts until the player has answered, if he has to be asked.</summary>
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
