using Autofac;

namespace Torvane.Pax.Game;

public sealed class ZonePersistenceModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PaxZonesSystemPersistentService>().SingleInstance();
        builder.JoinSave<PaxZonesSystemPersistentService>("zones",
            (service, root) => root.zones = service.GeneratePersistentData(),
            (service, root) => service.LoadPersistentData(root.zones!));
        builder.JoinSave<PaxZonesSystemPersistentService>("zonesAgain", load: (service, root) => service.PostLoad(root.zones!));
    }
}
