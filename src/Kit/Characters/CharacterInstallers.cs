using Autofac;
using Torvane.Kit;

namespace Torvane.Core;

/// <summary>Registers the factory of characters, and the server call with which a character evolves.</summary>
public sealed class DICharacterInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<CharacterFactory>().As<ICharacterFactory>().SingleInstance();
        builder.RegisterType<Torvane.Online.Items.CallCharacterEvolve>();
    }
}

/// <summary>Registers the player and his account. Characters are registered by <see cref="DICharacterInstaller"/>.</summary>
public sealed class DIPlayerInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<Player>().SingleInstance();
        builder.RegisterType<KitUserController>().AsSelf().As<UserController>().SingleInstance();
    }
}
