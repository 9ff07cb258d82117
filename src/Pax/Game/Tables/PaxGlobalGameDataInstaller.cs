using Autofac;
using Torvane.Core;

namespace Torvane.Pax.Game;

/// <summary>The game's own data models, which take the place of the core's plain ones.</summary>
public sealed class PaxGlobalGameDataInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PaxGameStaticModel>().AsSelf().As<IGameStaticModel>().SingleInstance();
        builder.Register(services => services.Resolve<PaxGameStaticModel>().inApps);
        builder.RegisterType<PaxGameDynamicModel>().AsSelf().As<IGameDynamicModel>().SingleInstance();
        builder.RegisterInstance(new BalanceSettings());
        builder.RegisterType<PaxUserModel>().AsSelf().As<UserModel>().SingleInstance();
    }
}
