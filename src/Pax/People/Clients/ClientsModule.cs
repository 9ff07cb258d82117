using Autofac;

namespace Torvane.Pax.People;

public sealed class ClientsModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<ClientsSystem>().SingleInstance();
        builder.RegisterType<ClientsEventsListener>().As<IClientEventsListener>().SingleInstance();
        builder.RegisterInstance(
            new PeopleMind(ePaxPeopleType.CLIENT, ViewsAtStart: 8, () => new ClientGraph()) { Parts = ClientGraph.Machines });
    }
}
