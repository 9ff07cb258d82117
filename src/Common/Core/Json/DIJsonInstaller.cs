using Autofac;

namespace torvane.json;

public sealed class DIJsonInstaller : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<JsonSystem>().As<IJsonSystem>().SingleInstance();
}
