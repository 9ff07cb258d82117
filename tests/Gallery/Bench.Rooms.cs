using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>Measures a step of all rooms in a practice that has more clients than it can serve.</summary>
    private static void StepOfRooms()
    {
        const int clientCount = 60, minimumSteps = 300;
        using var world = StartWith("crowded");
        world.Play(300);
        var services = ServicesOf(world);
        var zones = services.Resolve<IZonesSystem>();
        var clients = services.Resolve<ClientsSystem>();
        for (var step = 0; clients.Clients.Count < clientCount || step < minimumSteps; step++)
        {
            if (clients.Clients.Count < clientCount) clients.CreateClient();
            world.Step(0.1f);
        }
        var rooms = zones.Find(_ => true);
        var inQueues = rooms.OfType<IQueueZone>().Sum(room => room.GetZoneQueueSubController().Length);
        PrintSpeed($"update all rooms with {clientCount} clients, {inQueues} in queues", () => zones.Tick(Frame), 0.1, "a loop over the rooms", () =>
        {
            foreach (var room in rooms) _ = room.model;
        });
    }

    private static void Couriers()
    {
        const int courierCount = 8;
        using var world = StartWith("crowded");
        var zones = ServicesOf(world).Resolve<IZonesSystem>();
        var staff = ServicesOf(world).Resolve<EmployeesSystem>();
        using (world.Loop.Enter())
            for (var i = staff.Find<DeliveryWorkerController>(_ => true, includeTemporaryWorkers: true).Count; i < courierCount; i++)
                staff.HireEmployee("DELIVERY", (PaxEmployeeZoneController)zones.Create($"COUNTER_{i}", "DELIVERY_BOOTH_01")!);
        world.Play(60);
        var couriers = staff.Find<DeliveryWorkerController>(_ => true, includeTemporaryWorkers: true);
        PrintSpeed($"plan the next trips of {couriers.Count} couriers", () =>
            couriers.ForEach(courier => courier.CreateAssignment()), 0.2, mayAllocate: true);
        Print("a courier's round trip", MeasureRoundTrip(), 21, "s", 11, "to the nearest shelf and room");
    }

    /// <summary>
    /// Mean seconds that a courier needs from his counter to the shelf of snacks, to the snack bar and back. The snack bar is emptied all the
    /// time, so that he always has something to do.
    /// </summary>
    private static double MeasureRoundTrip()
    {
        const float stepSeconds = 1 / 30f;
        using var world = StartWith("rich");
        var zones = ServicesOf(world).Resolve<IZonesSystem>();
        using (world.Loop.Enter())
            foreach (var id in (string[])["SHELF_FOOD", "DELIVERY_BOOTH_01"]) zones.Find(id)!.Build.LevelUp();
        var courier = ServicesOf(world).Resolve<EmployeesSystem>()
            .Find<DeliveryWorkerController>(_ => true, includeTemporaryWorkers: false)[0];
        var snackBar = (PaxZoneController)zones.Find(PaxZonesConstants.FOOD_AREA_ID)!;
        var counter = courier.AssociatedZone.AssociatedZone!.Slots.FindSlots(slot => slot.Type == (int)eSlotType.Worker)[0].view!;
        var roundTrips = 0;
        var secondsAway = 0.0;
        var wasAway = false;
        for (var i = 0; i < 18000; i++)
        {
            world.Step(stepSeconds);
            snackBar.Storage.RemoveAllElements();
            var isAway = Vector3.Distance(courier.View!.Position, counter.Position) > 0.5f;
            if (isAway) secondsAway += 1 / 30.0;
            if (wasAway && !isAway) roundTrips++;
            wasAway = isAway;
        }
        return secondsAway / Math.Max(1, roundTrips);
    }

    /// <summary>
    /// Measures how long a lawyer and the receptionist do nothing between two clients, while there is always a next client and no case needs
    /// documents.
    /// </summary>
    private static void Pauses()
    {
        using var world = StartWith("rich");
        var practice = new RunningPractice(world);
        var lawyer = practice.HireFor();
        var receptionist = practice.Room<ReceptionBoothController>("RECEPTION_BOOTH_01").Employee.AssociatedEmployee!;
        var consultation = practice.Get<PaxGameStaticModel>().GetTreatmentModel("CONSULTATION")!;
        var pausesOfLawyer = new PauseTimer();
        var pausesOfReceptionist = new PauseTimer();
        for (var i = 0; i < 12000; i++)
        {
            if (practice.Clients.Count(client => client.ClientModel.ProcessStage <= eClientProcessStage.RECEPTION) < 4)
                practice.Do(() =>
                    practice.Get<ClientsSystem>().CreateClient()?.PetManagement.Pet?.PetModel.Treatment = new(consultation, []));
            world.Step(0.1f);
            pausesOfLawyer.Tick(lawyer, 0.1);
            pausesOfReceptionist.Tick(receptionist, 0.1);
        }
        Print("mean pause of a lawyer between two cases", pausesOfLawyer.MeanSeconds, 12, "s", 10, Planned);
        Print("mean pause of the receptionist between two clients", pausesOfReceptionist.MeanSeconds, 6, "s", 5, Planned);
    }

    /// <summary>Measures the time that a person has no job between two jobs.</summary>
    private sealed class PauseTimer
    {
        private double _currentPause, _secondsOfAll;
        private int _pauses;
        private bool _hasWorked;

        public double MeanSeconds => _secondsOfAll / Math.Max(1, _pauses);

        public void Tick(PaxPeopleController person, double seconds)
        {
            if (person.ZoneTimedJob?.CurrentJob is null)
            {
                _currentPause += seconds;
                return;
            }
            if (_hasWorked && _currentPause > 0)
            {
                _secondsOfAll += _currentPause;
                _pauses++;
            }
            _currentPause = 0;
            _hasWorked = true;
        }
    }

    private static Services ServicesOf(World world) => world.Scenes.Find("Game")!.Services!;
}
