using Autofac;

namespace Torvane.Pax.Economy;

public sealed class TokenShopModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ReputationUpgradesService>().SingleInstance();
        builder.AddMenu<TokenShopMenu, TokenShopMenuController>();
        builder.HudButton<TokenShopMenuController>("ReputationButton", menu => menu.ShowOnTop());
        builder.HudButton<ReputationUpgradesService>(
            "ReputationButton", isThere: service => !service.ReputationUpgrades.All(service.IsBlocked));
    }
}
