using Autofac;

namespace Torvane.Globals;

public sealed class GlobalsModuleInstaller : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<GlobalsSystem>().As<IGlobalsSystem>().SingleInstance();
}
