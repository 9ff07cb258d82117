using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Base of popups that show a message, with or without a picture.</summary>
public abstract class MessagePopup : PaxMenu
{
    private const string UsualIcon = "cat";

    private Picture _iconImage = null!;
    private Label _messageLabel = null!;

    protected void Write(string title, string message, bool showIcon, string iconSprite)
    {
        Popup!.Title.Text = title;
        _messageLabel.Text = message;
        _iconImage.Object.ActiveSelf = showIcon;
        _iconImage.Image = iconSprite == "" ? UsualIcon : iconSprite;
        _messageLabel.Align = showIcon ? TextAlign.Left : TextAlign.Center;
    }

    protected Component Message(Layout ui) => ui.Panel(
        ui.Row(_iconImage = ui.Icon(UsualIcon, 64), _messageLabel = ui.Label("Message", TextStyle.Message).Share()).Gap(14));

    protected static ButtonBase Button(Layout ui, string name, Action onClick, Tone tone, out Label label) =>
        ui.Button<ButtonBase>(name, onClick, tone, label = ui.Label("Text", TextStyle.Button));
}

/// <summary>A popup with a message and one button.</summary>
public sealed class GenericPopup : MessagePopup
{
    private Label _confirmButtonLabel = null!;

    [Inject] private readonly GenericPopupController _controller = null!;

    public void SetData(
        string title, string message, string confirmButtonText, bool showCloseButton, bool showIcon, string iconSprite)
    {
        Write(title, message, showIcon, iconSprite);
        _confirmButtonLabel.Text = confirmButtonText;
        closeButton!.Object.ActiveSelf = showCloseButton;
    }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "", "paw",
        Message(ui), Button(ui, "GenericPopupConfirm", _controller.OnConfirmButtonClicked, Tone.Green, out _confirmButtonLabel),
        closeButton = ui.Close());
}

public sealed class GenericPopupController : MenuController<GenericPopup>
{
    private Action? _onConfirmCallback;

    /// <summary>
    /// Shows a message. All texts are already translated. The callback is called only if the player clicks the button, not if he closes the
    /// popup in another way or another message replaces this one.
    /// </summary>
    public void ShowMenu(
        string titleText, string messageText, string confirmButtonText, Action? onConfirmCallback = null,
        bool showCloseButton = false, bool showIcon = false, string iconSprite = "")
    {
        menu.SetData(titleText, messageText, confirmButtonText, showCloseButton, showIcon, iconSprite);
        _onConfirmCallback = onConfirmCallback;
        ShowMenu();
    }

    internal void OnConfirmButtonClicked()
    {
        var callback = _onConfirmCallback;
        HideMenu().OnComplete(() => callback?.Invoke());
    }
}
