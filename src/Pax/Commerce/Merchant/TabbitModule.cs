using Autofac;

namespace Torvane.Pax.Commerce;

public sealed class TabbitModule : GameModule
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<TabbitService>().SingleInstance();
}
