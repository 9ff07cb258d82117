using Pax.Engine;
using Torvane.Core;
using Torvane.Online;

namespace Torvane.UI;

/// <summary>A question that bounces in, also before the game itself has started.</summary>
public abstract class CorePopup : Menu
{
    /// <summary>The folder, without the dim around it.</summary>
    private Group ContentArea => Popup!.Carrier;

    protected override Sequence ShowInternal() =>
        FadeIn(Theme.FadeSeconds).Join(ContentArea.BouncyScaleIn(Theme.Bounciness, Theme.FadeSeconds));

    protected override Sequence HideInternal() =>
        _canvasGroup.FadeOut(Theme.FadeSeconds).Insert(0, ContentArea.BouncyScaleOut(Theme.Bounciness, Theme.FadeSeconds));
}

/// <summary>The server can't be reached or refuses the player, or the game can't start. Closing it means to try again.</summary>
public sealed class LoginErrorPopup : CorePopup
{
    private Label errorMessageLabel = null!, errorCodeLabel = null!;

    public void SetData(int errorCode)
    {
        var key = errorCode switch
        {
            ErrorCodes.ProxyError => "UI_PROXY_ERROR",
            ErrorCodes.UnexpectedException => "UI_START_ERROR_MESSAGE",
            _ => "UI_LOGIN_ERROR_MESSAGE",
        };
        errorMessageLabel.Text = World.Texts.Get(key);
        errorCodeLabel.Text = string.Format(World.Texts.Get("UI_LOGIN_ERROR_FORMAT"), errorCode);
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_LOGIN_ERROR_TITLE", "mail",
        ui.Panel(
            errorMessageLabel = ui.Label("ErrorMessageLabel", TextStyle.Message),
            errorCodeLabel = ui.Label("ErrorCodeLabel", TextStyle.Caption)),
        closeButton = ui.Button("TryAgainButton", "UI_LOGIN_ERROR_BUTTON", () => { }, Tone.Green));
}

/// <summary>No copy of the practice can be read. What is left of it is kept, and a new one begins only if the player says so.</summary>
public sealed class LostSavePopup : CorePopup
{
    private TaskCompletionSource _answer = new();

    public AsyncTask Ask()
    {
        _answer = new TaskCompletionSource();
        Show();
        GainFocus();
        return _answer.Task;
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_LOST_SAVE_TITLE", "book",
        ui.Panel(ui.Text("UI_LOST_SAVE", TextStyle.Message)),
        ui.Button("BeginAnewButton", "UI_LOST_SAVE_BUTTON", () => Hide().OnComplete(() => _answer.TrySetResult()), Tone.Green));
}

/// <summary>The practice was played with a newer version. This one leaves it as it is, and can only be closed.</summary>
public sealed class NewerSavePopup : CorePopup
{
    public void Insist()
    {
        Show();
        GainFocus();
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_NEW_VERSION_TITLE", "gift",
        ui.Panel(ui.Text("UI_NEWER_SAVE", TextStyle.Message)), ui.Button("LeaveSaveButton", "UI_NEW_VERSION_LEAVE", World.App.Quit));
}

/// <summary>This version is too old for the server. Without a page to download a newer one from, it says where to look.</summary>
public sealed class NewVersionPopup : CorePopup
{
    [Inject] private readonly GameSettings _gameSettings = null!;

    public void OnDownloadButtonClicked() => World.App.OpenAddress(_gameSettings.URL_GOOGLE_PLAY);

    protected override void Compose(Layout ui)
    {
        var hasPage = _gameSettings.URL_GOOGLE_PLAY != "";
        var message = ui.Panel(ui.Text(hasPage ? "UI_NEW_VERSION_MESSAGE" : "UI_NEW_VERSION_NO_PAGE", TextStyle.Message));
        var leave = ui.Button("LeaveButton", "UI_NEW_VERSION_LEAVE", World.App.Quit);
        ui.Popup(PopupPlace.Question, "UI_NEW_VERSION_TITLE", "gift", hasPage
            ? [message, ui.Button("DownloadButton", "UI_NEW_VERSION_BUTTON", OnDownloadButtonClicked, Tone.Green), leave]
            : [message, leave]);
    }
}
