using Autofac;
using Torvane.People.Primary;
using Torvane.Walk;

namespace Torvane.People;

/// <summary>Where people, their looks and their kinds come from is up to the game.</summary>
public sealed class PeopleModuleInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<PeopleSystem>().As<IPeopleSystem>().SingleInstance();
        builder.RegisterType<UnitWalkCache>().SingleInstance();
        builder.RegisterType<UnitWalkSystem>().SingleInstance();
    }
}
