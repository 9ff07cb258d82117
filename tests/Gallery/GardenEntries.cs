using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Pets;

namespace Pax.Gallery;

/// <summary>
/// Entries for the guests of the garden: `garden asleep`, in `care`, in `trouble` and with the lawyer who defends them (`carer`). `worker` shows a
/// gardener, and `van` the van that comes and goes.
/// </summary>
public static class GardenEntries
{
    public static readonly Dictionary<string, Action<World>> Screens = new()
    {
        ["asleep"] = With((_, _) => { }, "LODGING"),
        ["care"] = With((garden, guests) =>
        {
            for (var i = 0; i < guests.Count; i++) garden.SendToCare(guests[i], GardenRun.Areas[i % GardenRun.Areas.Length]);
        }, "FOOD_AREA"),
        ["trouble"] = With((_, guests) => guests.ForEach(guest => guest.PetModel.RequirementsModel.IncubateSickness(seconds: 0)), "LODGING"),
        ["worker"] = With((_, guests) =>
        {
            var world = guests[0].World;
            world.Loop.Start(() => AddGardener(new RunningPractice(world)));
        }, "FOOD_AREA"),
        ["carer"] = With((garden, guests) => garden.Defend(guests[0]), "CONSULTATION_01"),
        ["van"] = UiEntries.PlayThen(game =>
        {
            LookAt(game, "RESCUE");
            game.Resolve<World>().Loop.Start(() => DriveForever(game));
        }),
    };

    /// <summary>Starts a game with a guest in each basket, moves the camera to this zone, and then calls the action.</summary>
    private static Action<World> With(Action<GardenRun, List<ShelterPetController>> act, string zone) => UiEntries.PlayThen(game =>
    {
        var practice = new RunningPractice(game.Resolve<World>());
        practice.BuildMuch();
        var garden = new GardenRun(practice);
        garden.Open();
        var guests = garden.FillBaskets();
        LookAt(game, zone);
        act(garden, guests);
    });

    /// <summary>Adds a gardener to the snack bar. Players can't hire gardeners.</summary>
    private static Task AddGardener(RunningPractice practice)
    {
        var gardener = practice.Get<PaxPeopleSystem>().CreateController("SHELTER_WORKER")!;
        var place = practice.Room<ShelterAreaZoneController>("FOOD_AREA");
        gardener.AssociatedZone.AssociateZone(place, callAssociateEvent: false);
        gardener.SpawnInWorld();
        gardener.Navigation!.Teleport(place.View!.BuildPoint.Position, default);
        return Task.CompletedTask;
    }

    private static async Task DriveForever(Services game)
    {
        var world = game.Resolve<World>();
        var van = game.Resolve<AmbulancesSystem>().Ambulances[0];
        while (true)
        {
            await world.Loop.Seconds(1);
            van.Dispatch();
            await world.Loop.Seconds(3);
            van.Comeback();
            await world.Loop.Seconds(3);
        }
    }

    private static void LookAt(Services game, string zone)
    {
        game.Resolve<PaxUISystem>().HideTopMostMenu();
        game.Resolve<ZoneCamera>().LookAt((PaxZoneController)game.Resolve<IZonesSystem>().Find(zone)!, 0.2f);
    }
}
