using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>A popup that appears when the player has too few gems for a price, and offers to open the shop for gems.</summary>
public sealed class NotEnoughGemsPopup : PaxMenu
{
    [Inject] private readonly NotEnoughGemsPopupController _controller = null!;

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_NOT_ENOUGH_GEMS_TITLE", "gem",
        ui.Panel(ui.Text("UI_NOT_ENOUGH_GEMS_DESC", TextStyle.Message)),
        ui.Cards(
            closeButton = ui.Button("NotEnoughGemsReject", "UI_NO", () => { }),
            ui.Button("NotEnoughGemsConfirm", "UI_SHOW_ME", _controller.OnConfirmButtonClicked, Tone.Green)));
}

public sealed class NotEnoughGemsPopupController : MenuController<NotEnoughGemsPopup>
{
    /// <summary>Opens the shop for gems, as a click on the counter of gems does.</summary>
    internal void OnConfirmButtonClicked() => HideMenu().OnComplete(() => _uiSystem.Open("GemsTab"));
}
