using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.Economy;

/// <summary>Tells a player who has no use of a skill left where to get more, with a button to the shop.</summary>
public sealed class SkillUseInfoPopup : PaxMenu
{
    private Label _sources = null!;

    [Inject] private readonly SkillUseInfoPopupController _controller = null!;
    [Inject] private readonly UISkillAdapter _adapter = null!;

    public override void Refresh() => _sources.Text = _adapter.GetSourcesText();

    protected override void Compose(Layout ui) => ui.Popup(PopupPlace.Question, "UI_SKILLS_TITLE", "speed",
        ui.Panel(_sources = ui.Label("Sources", TextStyle.Message)),
        ui.Cards(
            closeButton = ui.Button("SkillUseInfoClose", "UI_ACCEPT", () => { }),
            ui.Button("SkillUseInfoShop", "UI_GO_TO_SHOP", _controller.OnShopButtonClicked, Tone.Green)));

    protected override void PreShow() => Refresh();
}

public sealed class SkillUseInfoPopupController(ShopMenuController shop) : MenuController<SkillUseInfoPopup>
{
    internal void OnShopButtonClicked() => HideMenu().OnComplete(() => shop.Show(ShopMenu.eFocusTarget.GACHA));
}
