using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Pets;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>Measures an emergency whose patients all wait in one queue, since the only lawyer never finishes a case.</summary>
    private static void Emergencies()
    {
        var world = new World();
        var isReady = false;
        UiEntries.PlayThen(_ => isReady = true, new SampleEmergencies(), hasSampleTables: true)(world);
        while (!isReady) world.Step(Frame);
        var practice = new RunningPractice(world);
        practice.HireFor();
        world.Play(20);
        practice.Get<PaxUISystem>().HideTopMostMenu();
        world.Loop.Start(() => EmergencyEntries.StartWithoutPopup(practice, world));
        var emergency = practice.Get<EmergenciesSystem>().Find(SampleEmergencies.Bus)!.Model;
        while (emergency.fetchedPatients < emergency.PatientsGoal)
        {
            practice.Office().Lawyer?.ZoneTimedJob?.CancelCurrentJob();
            world.Step(Frame);
        }
        PrintSpeed($"a frame with {emergency.fetchedPatients} emergency patients, {practice.Clients.Count} clients", () => world.Step(Frame), 1);
        PrintOpenAndClose("the menu of emergencies", practice.Get<EmergenciesMenuController>().ShowMenu);
        PrintOpenAndClose("the news of an emergency", practice.Get<EmergencyReadyPopupController>().ShowMenu);
        PrintOpenAndClose("the offer of a booster", practice.Get<EmergenciesBoosterPopupController>().ShowMenu);
        world.Dispose();

        void PrintOpenAndClose(string menu, Func<Sequence> open) => PrintSpeed($"open and close {menu}", () =>
        {
            using var _ = world.Loop.Enter();
            open().Complete();
            practice.Get<PaxUISystem>().HideMenu(practice.Get<PaxUISystem>().CurrentMenuInStack!).Complete();
        }, 16, mayAllocate: true);
    }
}
