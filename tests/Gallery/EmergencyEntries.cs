using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Pets;

namespace Pax.Gallery;

/// <summary>
/// Entries for emergencies, a feature that this game doesn't start. `emergency ready` shows the popup that announces one, `running` and `prizes`
/// the menu before and after its end, `button` the button of that menu, `booster` the offer of a booster, and `paramedic` a paramedic.
/// </summary>
[Entries]
public static class EmergencyEntries
{
    /// <summary>The entry `emergencies` opens all menus one after the other.</summary>
    public static readonly Dictionary<string, Action<World>> All = new() { ["emergencies"] = ShowAllMenus };

    public static readonly Dictionary<string, Action<World>> Screens = new()
    {
        ["ready"] = With((practice, _) => practice.Get<EmergenciesSystem>().StartEmergency(SampleEmergencies.Bus)),
        ["running"] = With(async (practice, world) =>
        {
            await StartWithoutPopup(practice, world);
            practice.Get<EmergenciesMenuController>().ShowMenu();
        }),
        ["prizes"] = With(async (practice, world) =>
        {
            await RunToEnd(practice, world);
            practice.Get<EmergenciesMenuController>().ShowMenu();
        }),
        ["button"] = With(StartWithoutPopup),
        ["booster"] = With(async (practice, world) =>
        {
            await StartWithoutPopup(practice, world);
            practice.Get<EmergenciesBoosterSystem>().Tick(0);
            practice.Get<EmergenciesBoosterSystem>().Tick(100);
        }),
        ["paramedic"] = With((practice, _) =>
        {
            var garden = new GardenRun(practice);
            garden.Open();
            var guest = garden.MoveIn("PUG_01")!;
            guest.View!.Hide();
            var paramedic = (ParamedicController)practice.Get<PaxPeopleSystem>().CreateController("PARAMEDIC")!;
            paramedic.ShelterPetAssigned = guest;
            paramedic.SpawnInWorld();
            paramedic.Navigation!.Teleport(new Vector3(33, 0, 19), Quaternion.Identity);
            var pet = practice.Get<PetsSystem>().CreatePet("PUG_01")!;
            paramedic.PetManagement.AssignPet(pet);
            pet.SpawnInWorld();
            practice.Get<ZoneCamera>().LookAt((PaxZoneController)practice.Zones.Find(guest.PetModel.HomeZoneId)!, 0);
        }),
    };

    private static void ShowAllMenus(World emptyWorld) => With(async (practice, world) =>
    {
        await StartWithoutPopup(practice, world);
        world.Loop.Start(() => OpenMenusInTurn(practice, world));
    })(emptyWorld);

    private static async Task OpenMenusInTurn(RunningPractice practice, World world)
    {
        await OpenForASecond(practice.Get<EmergenciesMenuController>().ShowMenu);
        practice.Get<EmergenciesBoosterSystem>().Tick(0);
        practice.Get<EmergenciesBoosterSystem>().Tick(100);
        await world.Loop.Seconds(1);
        await practice.Get<EmergenciesBoosterPopupController>().HideMenu().Ended;
        practice.Get<EmergenciesSystem>().CurrentEmergency!.FinishEmergency();
        await OpenForASecond(practice.Get<EmergenciesMenuController>().ShowMenu);

        async Task OpenForASecond(Func<Sequence> open)
        {
            await open().Ended;
            await world.Loop.Seconds(1);
            practice.Get<PaxUISystem>().HideTopMostMenu();
            await world.Loop.Seconds(0.5);
        }
    }

    private static Action<World> With(Action<RunningPractice, World> show) => With((practice, world) =>
    {
        show(practice, world);
        return Task.CompletedTask;
    });

    /// <summary>Starts a game with emergencies in a practice with many rooms, and then calls the action.</summary>
    private static Action<World> With(Func<RunningPractice, World, Task> show) => UiEntries.PlayThen(game =>
    {
        var world = game.Resolve<World>();
        var practice = new RunningPractice(game.Resolve<World>());
        game.Resolve<PaxUISystem>().HideTopMostMenu();
        SampleEmergencies.ShowOnMainScreen(game);
        practice.BuildMuch();
        return show(practice, world);
    }, new SampleEmergencies(), hasSampleTables: true);

    /// <summary>Starts the emergency, and closes the popup that announces it.</summary>
    internal static async Task StartWithoutPopup(RunningPractice practice, World world)
    {
        var bus = practice.Get<EmergenciesSystem>().Find(SampleEmergencies.Bus)!;
        practice.Get<EmergenciesSystem>().StartEmergency(SampleEmergencies.Bus);
        await world.Loop.Until(() => bus.State == eEmergencyState.READY);
        await world.Loop.Until(() => practice.Get<PaxUISystem>().CanHide(practice.Get<EmergencyReadyPopup>()));
        await practice.Get<EmergencyReadyPopupController>().HideMenu().Ended;
        await world.Loop.Until(() => bus.Running);
    }

    private static async Task RunToEnd(RunningPractice practice, World world)
    {
        await StartWithoutPopup(practice, world);
        var bus = practice.Get<EmergenciesSystem>().CurrentEmergency!;
        bus.Model.healedPatients = 6;
        bus.Model.fetchedPatients = 9;
        bus.FinishEmergency();
    }
}
