using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>No use is left: where more of them come from.</summary>
public sealed class SkillUseInfoPopup : PaxMenu
{
    [Inject] private readonly SkillUseInfoPopupController _controller = null!;

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_SKILLS_TITLE", "speed",
        ui.Panel(ui.Text("UI_SKILL_USE_INFO_DESC", TextStyle.Message)),
        ui.Cards(
            closeButton = ui.Button("SkillUseInfoClose", "UI_ACCEPT", () => { }),
            ui.Button("SkillUseInfoShop", "UI_GO_TO_SHOP", _controller.OnShopButtonClicked, Tone.Green)));
}

public sealed class SkillUseInfoPopupController : MenuController<SkillUseInfoPopup>
{
    [Inject] private readonly ShopMenuController _shop = null!;

    internal void OnShopButtonClicked() => HideMenu().OnComplete(() => _shop.Show(ShopMenu.eFocusTarget.GACHA));
}
