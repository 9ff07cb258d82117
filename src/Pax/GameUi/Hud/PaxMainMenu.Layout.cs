using Pax.Engine;
using Torvane.UI;

namespace Torvane.Pax.GameUi;

public sealed partial class PaxMainMenu
{
    private HudFrame _frame = null!;
    private Arrangement _bar = null!, _side = null!;
    private ButtonBase _more = null!;
    private DisplayButtonWidget _display = null!;

    protected override void Compose(Layout ui)
    {
        Component[] right =
        [
            Hud("MerchantButton", "merchant", "UI_HUD_MERCHANT"), Hud("ActiveRescueButton", "rescue", "UI_HUD_RESCUE"),
            Hud("VipButton", "trophy", "UI_HUD_VIP"),
        ];
        _side = ui.Panel(Hud("SignInButton", "trophy", "UI_ACHIEVEMENTS"), Hud("NoAdsButton", "doorman", "UI_HUD_DOORMAN"))
            .Gap(28).Pad(17, 34, 17, 12);
        _side.Object.ActiveSelf = false;
        var more = ui.Hud("MoreButton", "arrow-left", "UI_HUD_MORE", () => _display.Toggle()).Size(50, 50);
        more.Icon.Color = Theme.Ink;
        _bar = ui.Bar( // The buttons that appear last in a new game are at the ends, so that no gap is visible before.
            Bar("InvestigationsButton", "cases", "UI_HUD_RESEARCH"), Bar("LawyersButton", "staff", "UI_HUD_STAFF"),
            Bar("BuildingsButton", "map", "UI_HUD_ROOMS", isRaised: true), Bar("PetsButton", "icon_header_animals_", "UI_PET_CATEGORY_MAIN"),
            Bar("ShopButton", "shop", "UI_HUD_SHOP"));
        _frame = ui.Hud(new HudFrame
        {
            LeftColumn = ui.Column(Hud("QuestsButton", "tasks", "UI_HUD_GOALS"), Hud("SkillsButton", "speed", "UI_HUD_SKILLS"),
                Hud("MultiplierButton", "income", "UI_HUD_DOUBLE"), Hud("SalesButton", "gift", "UI_HUD_OFFER")),
            RightColumn = ui.Column(right),
            RightButtons = right,
            CornerButton = Hud("SettingsButton", "gear", "").Size(50, 50),
            MoreButton = _more = more,
            SidePanel = _side,
            Bar = _bar,
            ActiveSkills = ActiveSkillsStrip.Make(ui),
        });
        _display = _more.Object.Add<DisplayButtonWidget>(display => display.Panel = _side);

        HudButton Hud(string name, string icon, string key) => Register(ui.Hud(name, icon, key, () => _uiSystem.Open(name)));
        ButtonBase Bar(string name, string icon, string key, bool isRaised = false) =>
            Register(ui.BarButton(name, icon, key, () => _uiSystem.Open(name), isRaised));
    }

    private T Register<T>(T button) where T : ButtonBase
    {
        _buttons.Add(button);
        return button;
    }
}
