using Autofac;
using Torvane.Core;

namespace Torvane.Kit;

/// <summary>The data models of a game that adds nothing of its own. Whoever does registers his after them.</summary>
public sealed class DIGameDataInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<KitStaticModel>().AsSelf().As<IKitStaticModel>().As<IGameStaticModel>().SingleInstance();
        builder.RegisterType<KitDynamicModel>().AsSelf().As<IKitDynamicModel>().As<IGameDynamicModel>().SingleInstance();
    }
}
