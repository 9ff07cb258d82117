using Autofac;

namespace Torvane.Pax.Game;

public sealed class BuildersModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<BuildersService>().AsSelf().As<IBuildersService>().SingleInstance();
        builder.RegisterType<UIBuildersAdapter>().SingleInstance();
        builder.MenusFollow<IBuildersService>((builders, tell) => builders.TeamsChanged += tell);
    }
}
