using Autofac;

namespace Torvane.Pax.Commerce;

public sealed class TabbitModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(TabbitService), typeof(TabbitStockService), typeof(TabbitPurchasesService)).SingleInstance();
        builder.AddGoods<TabbitPurchasesService>(Goods.Offer, (merchant, goods) => merchant.HandOver(goods.Id, goods.PaidAt));
        builder.RegisterTypes(typeof(TabbitLawyers), typeof(TabbitUIAdapter), typeof(TabbitStockUseCases)).SingleInstance();
        builder.RegisterType<GameTabbitEventsListener>().As<ITabbitEventsListener>().SingleInstance();
        builder.RegisterType<TabbitBuildZoneUseCases>().As<ITabbitBuildZoneService>().SingleInstance();
        builder.AddMenu<TabbitMenu, TabbitMenuController>();
        builder.HudButton<TabbitMenuController>("MerchantButton", menu => menu.ShowMenu());
        builder.HudButton<TabbitStockUseCases>("MerchantButton", isThere: stock => stock.HasStock);
        builder.HudAlert<TabbitStockUseCases>("MerchantButton");
    }
}
