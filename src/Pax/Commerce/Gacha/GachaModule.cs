using Autofac;
using static Torvane.Pax.Commerce.ShopMenu.eFocusTarget;

namespace Torvane.Pax.Commerce;

public sealed class GachaModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(PaxGachaSpinSystem), typeof(UIGachaSpinAdapter)).SingleInstance();
        builder.AddMenu<LawyerGachaMenu, LawyerGachaMenuController>();
        builder.AddGoods<PaxGachaSpinSystem>(Goods.Lawyer, (spins, goods) => spins.HireFromRecord(goods.Id, goods.PaidAt));
        builder.AddToShop(GACHA, ui => ui.Part<NoOfficeNote>());
        foreach (var spin in new[] { PaxGachaSpinSystem.FreeSpin, "LAWYER_GACHA_SPIN_PREMIUM_MID", "LAWYER_GACHA_SPIN_PREMIUM_HIGH" })
            builder.AddToShop(GACHA, ui => ui.Part<ShopGachaSpinWidget>(widget => widget.spinId = spin));
        builder.AddToShop(GACHA, ui => ui.Part<ShopGachaTokensSpinWidget>(widget => widget.spinId = PaxGachaSpinSystem.TokenSpin));
        builder.HudButton<ShopMenuController>("SpinsTab", shop => shop.Show(GACHA)); // There is no such button: the menu for hiring uses the name.
        builder.AddReminder<PaxGachaSpinSystem>(
            "GACHA_AVAILABLE", spins => [spins.RemainingTimeToFreeLaunch(PaxGachaSpinSystem.FreeSpin)]);
    }
}
