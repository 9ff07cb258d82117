using System.Numerics;
using Pax.Engine;

namespace Torvane.UI;

/// <summary>What always lies over the city: the player's counters, and the buttons that open everything else.</summary>
public class MainScreen : Menu
{
    private Arrangement _side = null!;

    /// <summary>With the name of the button.</summary>
    public Action<string>? onButtonClicked;

    /// <summary>Whether anything opens with that button; the others are not shown.</summary>
    protected virtual bool Opens(string button) => true;

    protected override void Compose(Layout ui)
    {
        Component[] right =
        [
            Hud("MerchantButton", "merchant", "UI_HUD_MERCHANT"), Hud("ActiveRescueButton", "rescue", "UI_HUD_RESCUE"),
            Hud("VipButton", "trophy", "UI_HUD_VIP"),
        ];
        _side = ui.Panel(Hud("SettingsButton", "gear", "UI_HUD_SETTINGS"), Hud("SignInButton", "key", "UI_HUD_ACCOUNT"),
            Hud("NoAdsButton", "video", "UI_HUD_DOORMAN")).Gap(28).Pad(12, 34, 12, 12);
        _side.Object.ActiveSelf = false;
        ui.Hud(new HudFrame
        {
            Player = Layout.Put(Hud("ReputationButton", "staff", ""),
                ui.Portrait("portrait_poppy", Rarity.Rare, 52).At(Points.Middle, Points.Middle, 0, 3),
                ui.Progress("ReputationBar", "gold").Size(72, 18).At(Points.Foot, Points.Middle, 0, -2)),
            Counters = ui.Column(
                ui.Row(Tab("MoneyTab", "money", 143, canBuy: true), Tab("GemsTab", "gem", 111, canBuy: true),
                    Tab("TokensTab", "token", 83)).Gap(20),
                ui.Row(Tab("BuildersTab", "builder", 87), Tab("InvestigatorsTab", "investigator", 88),
                    Tab("PrestigeTab", "star", 102)).Gap(20)),
            Left = ui.Column(Hud("QuestsButton", "tasks", "UI_HUD_GOALS"), Hud("SkillsButton", "speed", "UI_HUD_SKILLS"),
                Hud("MultiplierButton", "income", "UI_HUD_DOUBLE"), Hud("SalesButton", "gift", "UI_HUD_OFFERS")),
            Right = ui.Column(right),
            RightButtons = right,
            Corner = ShowIfOpens(ui.Hud("MoreButton", "gear", "", ToggleSide)).Size(50, 50),
            Side = _side,
            Bar = ui.Bar(
                Bar("LawyersButton", "staff", "UI_HUD_STAFF"), Bar("InvestigationsButton", "cases", "UI_HUD_RESEARCH"),
                Bar("BuildingsButton", "map", "UI_HUD_ROOMS", isOpen: true), Bar("PetsButton", "shelter", "UI_HUD_SHELTER"),
                Bar("ShopButton", "shop", "UI_HUD_SHOP")),
        });

        HudButton Hud(string name, string icon, string key) => ShowIfOpens(ui.Hud(name, icon, key, Click(name)));
        ButtonBase Bar(string name, string icon, string key, bool isOpen = false) =>
            ShowIfOpens(ui.BarButton(name, icon, key, Click(name), isOpen));
        Counter Tab(string name, string icon, float width, bool canBuy = false) =>
            ui.Counter(name, icon, canBuy && Opens(name) ? Click(name) : null).Wide(width);
        Action Click(string name) => () => onButtonClicked?.Invoke(name);
    }

    private void ToggleSide() => _side.Object.ActiveSelf = !_side.Object.ActiveSelf;

    private T ShowIfOpens<T>(T button) where T : ButtonBase
    {
        button.Object.ActiveSelf = Opens(button.Name);
        return button;
    }
}
