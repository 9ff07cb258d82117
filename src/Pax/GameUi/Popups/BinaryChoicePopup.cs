using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A popup that asks a question with two answers.</summary>
public sealed class BinaryChoicePopup : MessagePopup
{
    private Label _rejectButtonLabel = null!, _confirmButtonLabel = null!;
    private ButtonBase _confirmButton = null!;
    private Func<bool>? _isStillTrue;

    [Inject] private readonly BinaryChoicePopupController _controller = null!;

    public void SetData(
        string title, string message, string rejectButtonText, string confirmButtonText, Tone confirmTone, bool showIcon, string iconSprite,
        Func<bool>? isStillTrue)
    {
        _isStillTrue = isStillTrue;
        Write(title, message, showIcon, iconSprite);
        _confirmButton.Dye(confirmTone);
        _confirmButton.IgnoreStrayClicks(confirmTone == Tone.Red ? Pointer.DearCalmSeconds : Pointer.CalmSeconds);
        _rejectButtonLabel.Text = rejectButtonText;
        _confirmButtonLabel.Text = confirmButtonText;
    }

    public override void Refresh()
    {
        if (_isStillTrue?.Invoke() == false && _uiSystem.CanHide(this)) _controller.HideMenu();
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "", "paw", Message(ui), ui.Cards(
        Button(ui, "BinaryChoiceReject", _controller.OnRejectButtonClicked, Tone.Blue, out _rejectButtonLabel),
        _confirmButton = Button(ui, "BinaryChoiceConfirm", _controller.OnConfirmButtonClicked, Tone.Green, out _confirmButtonLabel)));
}

public sealed class BinaryChoicePopupController : MenuController<BinaryChoicePopup>
{
    private Action? _onRejectCallback, _onConfirmCallback;

    /// <summary>
    /// Asks a question. All texts are already translated. If the player closes the popup by Escape, or if another question replaces this one,
    /// neither callback is called.
    /// </summary>
    /// <param name="confirmTone">Colour of the button that confirms: red for what can't be undone.</param>
    /// <param name="isStillTrue">
    /// Whether the question still makes sense. Checked at each refresh: once it is false, the popup closes. Null for always.
    /// </param>
    public Sequence ShowMenu(
        string titleText, string messageText, string rejectButtonText, string confirmButtonText, Action? onRejectCallback,
        Action? onConfirmCallback, bool showIcon = false, string iconSprite = "", Tone confirmTone = Tone.Green,
        Func<bool>? isStillTrue = null)
    {
        menu.SetData(titleText, messageText, rejectButtonText, confirmButtonText, confirmTone, showIcon, iconSprite, isStillTrue);
        _onRejectCallback = onRejectCallback;
        _onConfirmCallback = onConfirmCallback;
        return ShowMenu();
    }

    internal void OnRejectButtonClicked() => HideThen(_onRejectCallback);
    internal void OnConfirmButtonClicked() => HideThen(_onConfirmCallback);

    private void HideThen(Action? callback) => HideMenu().OnComplete(() => callback?.Invoke());
}
