using Autofac;

namespace Torvane.Pax.Game;

public sealed class DayClockModule : GameModule
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<PaxTimeService>().As<ITimeService>().SingleInstance();
}
