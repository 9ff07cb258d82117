using Autofac;

namespace Torvane.Pax.Economy;

public sealed class StatisticsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<StatisticsSystem>().SingleInstance();
        builder.RegisterType<PaxStatisticsService>().SingleInstance();
    }
}
