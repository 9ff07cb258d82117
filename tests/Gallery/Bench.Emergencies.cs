using Pax.Engine;
using Pax.Tests.Game;
using Pax.Tests.Pets;
using Torvane.UI;

namespace Pax.Gallery;

internal static partial class Bench
{
    /// <summary>All of a busload wait in one line, for nobody is done with her case.</summary>
    private static void Emergencies()
    {
        var world = new World();
        var isThere = false;
        UiEntries.PlayThen(_ => isThere = true, new SampleEmergencies(), hasSampleTables: true)(world);
        while (!isThere) world.Step(Frame);
        var practice = new RunningPractice(world);
        practice.HireFor();
        world.Play(20);
        practice.Get<PaxUISystem>().HideTopMostMenu();
        world.Loop.Start(() => EmergencyEntries.Run(practice, world));
        var bus = practice.Get<EmergenciesSystem>().Find(SampleEmergencies.Bus)!.Model;
        while (bus.fetchedPatients < bus.PatientsGoal)
        {
            practice.Office().Lawyer?.ZoneTimedJob?.CancelCurrentJob();
            world.Step(Frame);
        }
        using var empty = new World();
        Frames($"a frame with {bus.fetchedPatients} in trouble, {practice.Clients.Count} clients",
            () => world.Step(Frame), 1, "an empty world", () => empty.Step(Frame));
        Measure("the menu of emergencies", practice.Get<EmergenciesMenuController>().ShowMenu);
        Measure("the news of one", practice.Get<EmergencyReadyPopupController>().ShowMenu);
        Measure("the offer of a booster", practice.Get<EmergenciesBoosterPopupController>().ShowMenu);
        world.Dispose();

        void Measure(string what, Func<Sequence> open) => Frames($"to open and close {what}", () =>
        {
            using var _ = world.Loop.Enter();
            open().Complete();
            practice.Get<PaxUISystem>().HideMenu(practice.Get<PaxUISystem>().CurrentMenuInStack!).Complete();
        }, 16, "an empty world", () => empty.Step(Frame), mayAllocate: true);
    }
}
