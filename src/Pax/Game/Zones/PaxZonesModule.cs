using Autofac;
using Torvane.Pax.Game.City;

namespace Torvane.Pax.Game;

public sealed class PaxZonesModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterModule<ZonesModuleInstaller>();
        builder.RegisterModule<TimedJobsModuleInstaller>();
        builder.RegisterType<PaxZoneModelFactory>().As<IZoneModelFactory>().SingleInstance();
        builder.RegisterType<PaxZoneControllerFactory>().As<IZoneControllerFactory>().SingleInstance();
        builder.RegisterType<PaxZonesInSceneService>().As<IZonesInSceneService>().SingleInstance();
        builder.RegisterType<PaxZonesTimedJobDurationProvider>().As<ITimedJobDurationProvider>().SingleInstance();
        builder.RegisterType<PaxZonesEventsListenerProxy>().AsSelf().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<PaxOfficeRoomEventsListener>().As<IOfficeRoomEventsListener>().SingleInstance();
        builder.RegisterType<ZoneSigns>().AsSelf().AsImplementedInterfaces().SingleInstance();
        builder.RegisterTypes(typeof(PaxZoneDependenciesService), typeof(UpgradeSigns), typeof(TroubleSigns), typeof(ProcedureFeatureService),
            typeof(OfficesAvailableForClientService), typeof(SuppliesBoxSpawnService), typeof(WarehouseLooks)).SingleInstance();
        builder.AddReminder<IZonesSystem>(
            "ZONE_BUILDING_ENDED", zones => zones.All<PaxZoneController>().Select(zone => zone.Build.RemainingTime), threshold: 0);
    }
}
