using Autofac;
using Torvane.People.Secondary;

namespace Torvane.Pax.People;

/// <summary>
/// Registers the systems that create, show and move people. What each type of person does is registered by its own feature, as a
/// <see cref="PeopleMind"/>.
/// </summary>
public sealed class PaxPeopleModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterModule<PeopleModuleInstaller>();
        builder.RegisterType<PaxPeopleFactory>().AsImplementedInterfaces().SingleInstance();
        builder.RegisterType<PaxPeopleViewsPoolService>().As<IPeopleViewsPoolService>().SingleInstance();
        builder.RegisterTypes(typeof(PaxPeopleSystem), typeof(PeopleLooks), typeof(PeopleRequestsService),
            typeof(PaxPeopleQueueTimeOutService), typeof(PeopleSigns)).SingleInstance();
    }
}
