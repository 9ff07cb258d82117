using Autofac;

namespace Torvane.Pax.Game;

public sealed class SeasonProceduresModule : GameModule
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<SeasonProceduresFeature>().SingleInstance();
}
