using System.Numerics;
using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Pets;
using Torvane.UI;

namespace Pax.Gallery;

/// <summary>
/// A busload in trouble, which players never meet: its news (`emergency ready`), the menu while it runs and when its prizes wait
/// (`running`, `prizes`), the button that leads there (`button`), the `booster`, and a `paramedic`.
/// </summary>
[Entries]
public static class EmergencyEntries
{
    /// <summary>One after the other, for whoever looks for what is missing.</summary>
    public static readonly Dictionary<string, Action<World>> All = new() { ["emergencies"] = Tour };

    public static readonly Dictionary<string, Action<World>> Screens = new()
    {
        ["ready"] = With((practice, _) => practice.Get<EmergenciesSystem>().StartEmergency(SampleEmergencies.Bus)),
        ["running"] = With(async (practice, world) =>
        {
            await Run(practice, world);
            practice.Get<EmergenciesMenuController>().ShowMenu();
        }),
        ["prizes"] = With(async (practice, world) =>
        {
            await End(practice, world);
            practice.Get<EmergenciesMenuController>().ShowMenu();
        }),
        ["button"] = With(Run),
        ["booster"] = With(async (practice, world) =>
        {
            await Run(practice, world);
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

    private static void Tour(World city) => With(async (practice, world) =>
    {
        await Run(practice, world);
        world.Loop.Start(() => LookAtAll(practice, world));
    })(city);

    private static async Task LookAtAll(RunningPractice practice, World world)
    {
        await Look(practice.Get<EmergenciesMenuController>().ShowMenu);
        practice.Get<EmergenciesBoosterSystem>().Tick(0);
        practice.Get<EmergenciesBoosterSystem>().Tick(100);
        await world.Loop.Seconds(1);
        await practice.Get<EmergenciesBoosterPopupController>().HideMenu().Ended;
        practice.Get<EmergenciesSystem>().CurrentEmergency!.FinishEmergency();
        await Look(practice.Get<EmergenciesMenuController>().ShowMenu);

        async Task Look(Func<Sequence> open)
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

    private static Action<World> With(Func<RunningPractice, World, Task> show) => UiEntries.PlayThen(game =>
    {
        var world = game.Resolve<World>();
        var practice = new RunningPractice(game.Resolve<World>());
        game.Resolve<PaxUISystem>().HideTopMostMenu();
        SampleEmergencies.ShowOnMainScreen(game);
        practice.BuildMuch();
        return show(practice, world);
    }, new SampleEmergencies(), hasSampleTables: true);

    /// <summary>Without the news.</summary>
    internal static async Task Run(RunningPractice practice, World world)
    {
        var bus = practice.Get<EmergenciesSystem>().Find(SampleEmergencies.Bus)!;
        practice.Get<EmergenciesSystem>().StartEmergency(SampleEmergencies.Bus);
        await world.Loop.Until(() => bus.State == eEmergencyState.READY);
        await world.Loop.Until(() => practice.Get<PaxUISystem>().CanHide(practice.Get<EmergencyReadyPopup>()));
        await practice.Get<EmergencyReadyPopupController>().HideMenu().Ended;
        await world.Loop.Until(() => bus.Running);
    }

    private static async Task End(RunningPractice practice, World world)
    {
        await Run(practice, world);
        var bus = practice.Get<EmergenciesSystem>().CurrentEmergency!;
        bus.Model.healedPatients = 6;
        bus.Model.fetchedPatients = 9;
        bus.FinishEmergency();
    }
}
