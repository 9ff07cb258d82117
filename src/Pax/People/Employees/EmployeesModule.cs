using Autofac;
using Pax.Engine;

namespace Torvane.Pax.People;

public sealed class EmployeesModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<EmployeesSystem>().SingleInstance();
        Add(ePaxPeopleType.RECEPTIONIST, viewsAtStart: 1, () => new CounterGraph(new ReceptionistIsClientReady(),
            new PeopleStartAssociatedZoneJob(), new ReceptionistMakeClientLeave()));
        Add(ePaxPeopleType.CLERK, viewsAtStart: 1, () =>
            new CounterGraph(new ClerkIsClientReady(), new ClerkWork(), new ClerkMakeClientLeave()));
        Add(ePaxPeopleType.WAREHOUSE_WORKER, viewsAtStart: 2, () => new ManufacturerGraph());
        Add(ePaxPeopleType.DELIVERY, viewsAtStart: 1, () => new DeliveryGraph());
        Add(ePaxPeopleType.GHOST_DELIVERY, viewsAtStart: 0, () => new DeliveryGraph(), PeopleClips.OfCousins);
        Add(ePaxPeopleType.PARTNER, viewsAtStart: 1, () => new PartnerGraph());

        void Add(ePaxPeopleType type, int viewsAtStart, Func<Graph> graph, ClipSet? clips = null) =>
            builder.RegisterInstance(new PeopleMind(type, viewsAtStart, graph) { Clips = clips ?? PeopleClips.All });
    }
}
