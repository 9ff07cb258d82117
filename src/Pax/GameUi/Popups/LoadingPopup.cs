using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

/// <summary>Something is on its way, and the player has to wait for it. Nothing but its caller closes it.</summary>
public sealed class LoadingPopup : PaxMenu
{
    public override HeaderTabs Tabs => HeaderTabs.All;
    protected override bool ShouldHideMainMenuOnShow => false;
    protected override bool ShouldShowMainMenuOnHide => false;

    public override void OnCloseButtonClicked() { }

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_WAITING_TITLE", "hourglass",
        ui.Panel(ui.Text("UI_WAITING_DESC", TextStyle.Message)));
}

public sealed class LoadingPopupController : MenuController<LoadingPopup>;
