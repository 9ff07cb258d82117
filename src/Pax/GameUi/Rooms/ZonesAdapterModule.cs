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
        builder.AddGoods<IZonesSystem>(UIZonesAdapter.EndOfBuild, FinishPaidBuild);
    }

    /// <summary>Finishes the build that the player has paid gems for, unless it has ended since. A later build of the same zone goes on.</summary>
    private static void FinishPaidBuild(IZonesSystem zones, Goods goods)
    {
        if (zones.Find(goods.Id) is not { Build.IsBuilding: true } zone) return;
        var isPaidBuild = goods.IsFor(zone.model.level);
        if (isPaidBuild) zone.Build.FinishBuildingProcess();
    }
}
