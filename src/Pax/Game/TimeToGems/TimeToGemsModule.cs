using Autofac;
using Pax.Engine;

namespace Torvane.Pax.Game;

public sealed class TimeToGemsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Register(services => TimeToGemsService.Settings.Read(services.Resolve<World>())).SingleInstance();
        builder.RegisterType<TimeToGemsService>().As<ITimeToGemsService>().SingleInstance();
    }
}
