using Autofac;

namespace Torvane.Pax.GameUi;

public sealed class SolveModule : GameModule
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<SolveService>().As<ISolveService>().SingleInstance();
}
