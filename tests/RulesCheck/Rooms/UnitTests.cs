/*
 * Checks how much a building produces over time, with and without workers, and what happens when
 * arguments are missing. Before each example, setup builds one finished main building at time 0,
 * which makes 60 gold by time 3600. ProducesAt then moves the clock and collects, and Produces
 * compares both the returned amount and the building's store.
 */
using torvane.buildings;
using torvane.characters;
using torvane.resources;
using torvane.test;

namespace torvane.rooms.test;

/// <summary>Examples of workers who raise the production of a building.</summary>
public sealed class UnitTests : TestCase
{
    private ResourcesWarehouse resources = null!;
    private BuildingsController controller = null!;

    public override void setup()
    {
        resources = new();
        controller = new();
        resources.Init(Fixture("torvane/buildings/test/resources.json"));
        controller.Init(Fixture("torvane/buildings/test/buildings.json"));
        controller.UpdateTime(0);
        controller.resources = resources;

        var main = controller.GetTemplate("MAIN_BUILDING")!;
        // Create below passes this text as the template's id, so the template must carry it before
        // SetTemplates takes it.
        main.id = "MAIN_BUILDING";
        main.build_cost_1[0] = 0;
        main.build_resource_1[0] = "Gold";
        main.build_cost_2[0] = 0;
        main.build_resource_2[0] = "Wood";
        main.build_duration[0] = 0;
        main.resource_produced[0] = "Gold";
        main.resource_production[0] = 60;
        main.resource_storage[0] = 999999;
        controller.SetTemplates([main]);
        controller.Create("MAIN_BUILDING", "MAIN_BUILDING");
        controller.FinishBuild("MAIN_BUILDING");
    }

    /// <summary>
    /// A missing controller, building or worker list must yield 0 and leave the store unchanged,
    /// instead of throwing.
    /// </summary>
    public void testInvalidParameters()
    {
        Produces(0, RoomOperations.ProduceResourcesInternal(controller, null, null), stored: 0);
        Produces(0, RoomOperations.ProduceResources(null, "MAIN_BUILDING", []), stored: 0);
        Produces(0, RoomOperations.ProduceResources(controller, null, []), stored: 0);
        Produces(0, RoomOperations.ProduceResources(controller, "MAIN_BUILDING", null), stored: 0);
    }

    public void testProductionAtStart() => ProducesAt(0, 0);

    public void testProductionWithoutWorkers() => ProducesAt(3600, 60);

    public void testProductionWithOneWorker() => ProducesAt(3600, 66, new Worker("01", 0.1));

    /// <summary>
    /// The bonuses are added, not multiplied: 60 * (1 + 0.1 + 0.2 + 0.3) = 96, whereas 60 * 1.1 *
    /// 1.2 * 1.3 would give about 103.
    /// </summary>
    public void testProductionWithVariousWorkers() =>
        ProducesAt(3600, 96, new Worker("01", 0.1), new Worker("02", 0.2), new Worker("03", 0.3));

    private void ProducesAt(int time, int amount, params List<Worker> workers)
    {
        // The clock must move first, since production depends on the time passed since setup.
        controller.UpdateTime(time);
        Produces(amount, RoomOperations.ProduceResources(controller, "MAIN_BUILDING", workers), stored: amount);
    }

    private void Produces(int expected, int produced, int stored)
    {
        Equal(expected, produced);
        Equal(stored, controller.GetData("MAIN_BUILDING")!.storedResources);
    }
}
