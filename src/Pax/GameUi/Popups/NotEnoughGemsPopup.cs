using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Something costs more gems than the player has: does he want to see where there are more?</summary>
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
    /// <summary>The counter of gems leads to the same shelf.</summary>
    internal void OnConfirmButtonClicked() => HideMenu().OnComplete(() => _uiSystem.Open("GemsTab"));
}
