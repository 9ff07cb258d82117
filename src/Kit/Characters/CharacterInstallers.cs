using Autofac;
using Torvane.Kit;

namespace Torvane.Core;

public sealed class DICharacterInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<CharacterFactory>().As<ICharacterFactory>().SingleInstance();
        builder.RegisterType<Torvane.Online.Items.CallCharacterEvolve>();
    }
}

public sealed class DIPlayerInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<Player>().SingleInstance();
        builder.RegisterType<KitUserController>().AsSelf().As<UserController>().SingleInstance();
    }
}
