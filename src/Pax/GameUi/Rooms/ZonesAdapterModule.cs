using Autofac;

namespace Torvane.Pax.GameUi;

public sealed class ZonesAdapterModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(UIZonesAdapter), typeof(ZonesStatsService), typeof(ZoneCamera),
            typeof(BuildFinishWaitPopupDataService)).SingleInstance();
        builder.RegisterType<ZoneMenus>().As<IZoneMenus>().SingleInstance();
        builder.HudAlert<BuildingsButtonAlertCalculator>("BuildingsButton");
        builder.AddGoods<IZonesSystem>(UIZonesAdapter.EndOfBuild, (zones, goods) =>
        {
            if (zones.Find(goods.Id) is { Build: { IsBuilding: true } build } zone && goods.IsFor(zone.model.level)) build.FinishBuildingProcess();
        });
    }
}
