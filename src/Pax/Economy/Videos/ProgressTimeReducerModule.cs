using Autofac;

namespace Torvane.Pax.Economy;

public sealed class ProgressTimeReducerModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ProgressTimeReducerSystem>().AsSelf().As<IProgressTimeReducerSystem>().SingleInstance();
    }
}
