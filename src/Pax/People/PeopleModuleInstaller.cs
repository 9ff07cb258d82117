using Autofac;
using Torvane.People.Primary;
using Torvane.Walk;

namespace Torvane.People;

/// <summary>Registers the systems that manage and move people. The game itself registers the factories and the pool of views.</summary>
public sealed class PeopleModuleInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PeopleSystem>().As<IPeopleSystem>().SingleInstance();
        builder.RegisterType<UnitWalkCache>().SingleInstance();
        builder.RegisterType<UnitWalkSystem>().SingleInstance();
    }
}
