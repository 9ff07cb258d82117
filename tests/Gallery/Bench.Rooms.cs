using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>Every office, counter and shelf of a practice that has more clients than it can serve.</summary>
    private static void StepOfRooms()
    {
        const int people = 60;
        using var world = Play("crowded");
        world.Play(300);
        var services = ServicesOf(world);
        var zones = services.Resolve<IZonesSystem>();
        var clients = services.Resolve<ClientsSystem>();
        for (var step = 0; clients.Clients.Count < people || step < 300; step++)
        {
            if (clients.Clients.Count < people) clients.CreateClient();
            world.Step(0.1f);
        }
        var rooms = zones.Find(_ => true);
        var inLine = rooms.OfType<IQueueZone>().Sum(room => room.GetZoneQueueSubController().Length);
        Frames($"a step of all rooms, {people} clients, {inLine} in line", () => zones.Tick(Frame), 0.1, "a bare loop over the rooms", () =>
        {
            foreach (var room in rooms) _ = room.model;
        });
    }

    private static void Couriers()
    {
        const int most = 8;
        using var world = Play("crowded");
        var zones = ServicesOf(world).Resolve<IZonesSystem>();
        var staff = ServicesOf(world).Resolve<EmployeesSystem>();
        using (world.Loop.Enter())
            for (var i = staff.Find<DeliveryWorkerController>(_ => true, includeTemporaryWorkers: true).Count; i < most; i++)
                staff.HireEmployee("DELIVERY", (PaxEmployeeZoneController)zones.Create($"COUNTER_{i}", "DELIVERY_BOOTH_01")!);
        world.Play(60);
        var couriers = staff.Find<DeliveryWorkerController>(_ => true, includeTemporaryWorkers: true);
        Frames($"the plans of {couriers.Count} couriers", () =>
            couriers.ForEach(courier => courier.CreateAssignment()), 0.2, "nothing to plan", () => { }, mayAllocate: true);
        Show("a courier's round", SecondsOfRound(), 21, 11, "s", "the nearest shelf and room");
    }

    /// <summary>
    /// From his counter to the snacks, to the snack bar and back, on average. There they eat as fast as he brings.
    /// </summary>
    private static double SecondsOfRound()
    {
        using var world = Play("rich");
        var zones = ServicesOf(world).Resolve<IZonesSystem>();
        using (world.Loop.Enter())
            foreach (var id in (string[])["SHELF_FOOD", "DELIVERY_BOOTH_01"]) zones.Find(id)!.Build.LevelUp();
        var courier = ServicesOf(world).Resolve<EmployeesSystem>()
            .Find<DeliveryWorkerController>(_ => true, includeTemporaryWorkers: false)[0];
        var snackBar = (PaxZoneController)zones.Find(PaxZonesConstants.FOOD_AREA_ID)!;
        var counter = courier.AssociatedZone.AssociatedZone!.Slots.FindSlots(slot => slot.Type == (int)eSlotType.Worker)[0].view!;
        var rounds = 0;
        var away = 0.0;
        var wasAway = false;
        for (var i = 0; i < 18000; i++)
        {
            world.Step(1 / 30f);
            snackBar.Storage.RemoveAllElements();
            var isAway = Vector3.Distance(courier.View!.Position, counter.Position) > 0.5f;
            if (isAway) away += 1 / 30.0;
            if (wasAway && !isAway) rounds++;
            wasAway = isAway;
        }
        return away / Math.Max(1, rounds);
    }

    /// <summary>
    /// What an office and the front desk lose between two clients, while somebody always waits and no case needs papers.
    /// </summary>
    private static void Pauses()
    {
        using var world = Play("rich");
        var practice = new RunningPractice(world);
        var lawyer = practice.HireFor();
        var clerk = practice.Room<ReceptionBoothController>("RECEPTION_BOOTH_01").Employee.AssociatedEmployee!;
        var consultation = practice.Get<PaxGameStaticModel>().GetTreatmentModel("CONSULTATION")!;
        var atOffice = new Idle();
        var atDesk = new Idle();
        for (var i = 0; i < 12000; i++)
        {
            if (practice.Clients.Count(client => client.ClientModel.ProcessStage <= eClientProcessStage.RECEPTION) < 4)
                practice.Do(() =>
                    practice.Get<ClientsSystem>().CreateClient()?.PetManagement.Pet?.PetModel.Treatment = new(consultation, []));
            world.Step(0.1f);
            atOffice.Watch(lawyer, 0.1);
            atDesk.Watch(clerk, 0.1);
        }
        Show("an office between two cases", atOffice.Mean, 12, 10, "s", "expected");
        Show("  and the front desk between two clients", atDesk.Mean, 6, 5, "s", "expected");
    }

    /// <summary>How long somebody does nothing between two pieces of work.</summary>
    private sealed class Idle
    {
        private double _seconds, _sum;
        private int _pauses;
        private bool _hasWorked;

        public double Mean => _sum / Math.Max(1, _pauses);

        public void Watch(PaxPeopleController person, double seconds)
        {
            if (person.ZoneTimedJob?.CurrentJob is null)
            {
                _seconds += seconds;
                return;
            }
            if (_hasWorked && _seconds > 0)
            {
                _sum = _sum + _seconds;
                _pauses = _pauses + 1;
            }
            _seconds = 0;
            _hasWorked = true;
        }
    }

    private static Services ServicesOf(World world) => world.Scenes.Find("Game")!.Services!;
}
