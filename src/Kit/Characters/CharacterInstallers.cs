using Autofac;
using Torvane.Kit;

namespace Torvane.Core;

/// <summary>Whoever lets characters evolve takes the factory of the call.</summary>
public sealed class DICharacterInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<CharacterFactory>().As<ICharacterFactory>().SingleInstance();
        builder.RegisterType<Torvane.Online.Items.CallCharacterEvolve>();
    }
}

/// <summary>The one who plays. The others lie in their warehouse.</summary>
public sealed class DIPlayerInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<Player>().SingleInstance();
        builder.RegisterType<KitUserController>().AsSelf().As<UserController>().SingleInstance();
    }
}
