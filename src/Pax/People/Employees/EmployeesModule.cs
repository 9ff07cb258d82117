using Autofac;
using Pax.Engine;
using Torvane.Core.Game.Utils;
using Torvane.UI;

namespace Torvane.Pax.People;

public sealed class EmployeesModule : GameModule
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterTypes(typeof(EmployeesSystem), typeof(UIEmployeesAdapter)).SingleInstance();
        builder.RegisterInstance(new ColorLibrary
        {
            ["personnel_active_1"] = Rarity.Rare.Frame, ["personnel_inactive_1"] = Rarity.Common.Frame,
            ["personnel_active_2"] = Rarity.Rare.Ground, ["personnel_inactive_2"] = Rarity.Common.Ground,
            ["personnel_active_3"] = Color.White, ["personnel_inactive_3"] = Rarity.Common.Ground,
            ["personnel_active_4"] = Theme.Ink, ["personnel_inactive_4"] = Theme.Ink.Fade(0.6f),
        });
        Add(ePaxPeopleType.RECEPTIONIST, 1, () => new CounterGraph(new ReceptionistIsClientReady(),
            new PeopleStartAssociatedZoneJob(), new ReceptionistMakeClientLeave()));
        Add(ePaxPeopleType.CLERK, 1, () =>
            new CounterGraph(new ClerkIsClientReady(), new ClerkWork(), new ClerkMakeClientLeave()));
        Add(ePaxPeopleType.WAREHOUSE_WORKER, 2, () => new ManufacturerGraph());
        Add(ePaxPeopleType.DELIVERY, 1, () => new DeliveryGraph());
        Add(ePaxPeopleType.GHOST_DELIVERY, 0, () => new DeliveryGraph(), PeopleClips.OfCousins);
        Add(ePaxPeopleType.PARTNER, 1, () => new PartnerGraph());
        builder.JoinGame<EmployeesSystem>(s => s.Initialize(), dispose: s => s.Dispose());
        builder.JoinSave<EmployeesSystem>("employees",
            (s, root) => root.employees = s.GeneratePersistentData(), (s, root) => s.LoadPersistentData(root.employees));

        void Add(ePaxPeopleType type, int amount, Func<Graph> graph, ClipSet? clips = null) =>
            builder.RegisterInstance(new PeopleMind(type, amount, graph) { Clips = clips ?? PeopleClips.All });
    }
}
