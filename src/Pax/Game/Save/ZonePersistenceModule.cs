using Autofac;

namespace Torvane.Pax.Game;

public sealed class ZonePersistenceModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PaxZonesSystemPersistentService>().SingleInstance();
    }
}
