using Autofac;

namespace Torvane.Pax.Game;

public sealed class AnalyticsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PaxAnalyticsService>().As<IPaxAnalyticsService>().SingleInstance();
        builder.RegisterType<AnalyticToolsService>().SingleInstance();
    }
}
