using Autofac;

namespace Torvane.Pax.GameUi;

public sealed class PracticeLimitsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PracticeLimits>().SingleInstance();
    }
}
