/*
 * Tests how much a building produces over time, how much it stores and what reaches the warehouse.
 * The static calculations are checked on plain numbers; the other tests set up a template, create
 * the building and move the clock with UpdateTime. ProduceResources adds to the building's own
 * storage and returns the amount added, and CollectResources empties that storage into the
 * warehouse. Combined production also counts the warehouse stock against the storage limit.
 * Nothing is produced or counted as capacity until the first construction is finished.
 */
using static torvane.buildings.BuildingsController;

namespace torvane.buildings.test;

public sealed partial class UnitTests
{
    private const string Id = "Test_Building_Data_01";

    /// <summary>
    /// The result is the extra that a boost adds, not the whole production: with factor 2 it is
    /// another 10 an hour. Only time that lies both after the last production and within the boost
    /// counts, so from 1800 to 2160 it is 10 * 360 / 3600 = 1, and a boost that starts at 7200 adds
    /// nothing by 3600.
    /// </summary>
    public void testBoostedProduction()
    {
        Equal(10, CalculateBoostedProduction(10, 0, 0, 3600, 2, 3600));
        Equal(0, CalculateBoostedProduction(10, 0, 7200, 3600, 2, 3600));
        Equal(10, CalculateBoostedProduction(10, 0, 0, 3600, 2, 3601));
        Equal(0, CalculateBoostedProduction(10, 4000, 0, 3600, 2, 10000));
        Equal(5, CalculateBoostedProduction(10, 0, 0, 3600, 2, 1800));
        Equal(1, CalculateBoostedProduction(10, 1800, 0, 3600, 2, 2160));
        Equal(5, CalculateBoostedProduction(10, 1800, 0, 3600, 2, 10000));
    }

    /// <summary>
    /// The arguments are the rate per hour, the last production time and the current time, so 360
    /// seconds at 10 an hour make 1.
    /// </summary>
    public void testRegularProduction()
    {
        Equal(10, CalculateRegularProduction(10, 0, 3600));
        Equal(20, CalculateRegularProduction(10, 0, 7200));
        Equal(10, CalculateRegularProduction(10, 3600, 7200));
        Equal(0, CalculateRegularProduction(10, 0, 0));
        Equal(1, CalculateRegularProduction(10, 0, 360));
    }

    /// <summary>
    /// The total is regular production plus the extra. The boost runs from 1800 to 3600, so at 3600
    /// the total is 10 + 5 = 15, and at 7200 it is 20 + 5 = 25.
    /// </summary>
    public void testTotalProduction()
    {
        Equal(5, CalculateProduction(10, 0, 1800, 1800, 2, 1800));
        Equal(15, CalculateProduction(10, 0, 1800, 1800, 2, 3600));
        Equal(20, CalculateProduction(10, 0, 1800, 1800, 2, 5400));
        Equal(25, CalculateProduction(10, 0, 1800, 1800, 2, 7200));
        Equal(10, CalculateProduction(10, 1800, 1800, 1800, 2, 3600));
        Equal(20, CalculateProduction(10, 1800, 1800, 1800, 2, 7200));
        Equal(10, CalculateProduction(10, 3600, 1800, 1800, 2, 7200));
    }

    public void testProduction()
    {
        Makes(tavern, "gold", perHour: 10, storage: 20);
        CreateAndFinish(tavern);
        ProducesAndCollects(0, at: 0);
        ProducesAndCollects(5, at: 1800);
        ProducesAndCollects(5, at: 3600);
        // Four hours would make 4 * 10 = 40, but the storage holds 20. The surplus is not kept:
        // 360 seconds later there is just 1 more.
        ProducesAndCollects(20, at: 18000);

        controller.UpdateTime(18360);
        Equal(1, controller.ProduceResources(Id));
        Stores(Id, 1);
    }

    /// <summary>
    /// Sets step 0 alone and leaves cost and duration as they are. A factor of 1 and a boost of no
    /// length keep the amounts at the plain hourly rate.
    /// </summary>
    private static void Makes(BuildingStaticModel template, string resource, int perHour, int storage)
    {
        template.max_per_main_building_level[0] = 99;
        template.resource_produced[0] = resource;
        template.resource_production[0] = perHour;
        template.resource_storage[0] = storage;
        template.boost_duration = 0;
        template.boost_factor = 1;
    }

    /// <summary>
    /// Step 0 needs a duration above zero: with none, Create completes the building and
    /// FinishBuildInstantly returns false. The gems are set to the price of the whole duration,
    /// since no time has passed since the start.
    /// </summary>
    private void CreateAndFinish(BuildingStaticModel template)
    {
        SetCostsOf(template);
        resources.Set(resources.GetPremiumId(), resources.CalculateConversionToPremium("time", template.build_duration[0]));
        True(controller.Create(Id, template.id));
        True(controller.FinishBuildInstantly(Id));
    }

    /// <summary>
    /// The amount is both what is produced and what is stored, which holds only because each round
    /// ends with an empty storage.
    /// </summary>
    private void ProducesAndCollects(int amount, int at)
    {
        controller.UpdateTime(at);
        Equal(amount, controller.ProduceResources(Id));
        Stores(Id, amount);
        Equal(amount, controller.CollectResources(Id));
        Stores(Id, 0);
    }

    public void testCombinedProduction()
    {
        var mine = controller.GetTemplate("LIFE_MINE")!;
        Makes(mine, "lives", perHour: 2, storage: 5);
        mine.build_duration[0] = 10;
        // Five lives in the warehouse fill the limit of 5, so there is no room to produce.
        Set("lives 5");
        CreateAndFinish(mine);

        Equal(0, controller.ProduceCombinedResources(Id));
        Equal(0, controller.CollectResources(Id));
        Stores(Id, 0);
        controller.UpdateTime(1800);
        Equal(0, controller.ProduceCombinedResources(Id));
        Stores(Id, 0);

        Set("lives 0");
        // The 1800 seconds that passed while full still count once there is room: 2 * 1800 / 3600
        // = 1.
        ProducesCombined(1, at: 1800);
        ProducesCombined(1, at: 3600);
        Holds("lives 2");
        // Four hours would make 8, but 2 lives are in the warehouse, which leaves room for 5 - 2 =
        // 3.
        ProducesCombined(3, at: 18000);
    }

    private void ProducesCombined(int amount, int at)
    {
        controller.UpdateTime(at);
        var produced = controller.ProduceCombinedResources(Id);
        // Checked before CollectResources runs, so that the code read is that of the production.
        Equal(ErrorCodes.BuildingsNone, controller.lastOperation!.errorCode);
        Equal(amount, produced);
        Stores(Id, amount);
        Equal(amount, controller.CollectResources(Id));
        Stores(Id, 0);
    }

    public void testCombinedProductionFail()
    {
        CreateEnergy();
        Set("lives 0");
        ProducesEnergy(0, at: 0);
        // An hour makes 30. Collecting brings the warehouse to 30 and the second Store to 60, the
        // full limit, so nothing follows at 3600 or 3780.
        ProducesEnergy(30, at: 3600);
        ProducesEnergy(0, at: 3600);
        ProducesEnergy(0, at: 3780);
    }

    public void testCombinedProductionWhenFull()
    {
        CreateEnergy();
        Set("lives 60");
        ProducesEnergy(0, at: 0);
        ProducesEnergy(0, at: 3600);
        // There is room for 3 now, but no time has passed since the round at 3600, so nothing is
        // made for the hour spent full.
        resources.Spend("lives", 3);
        ProducesEnergy(0, at: 3600);
    }

    /// <summary>
    /// The building costs nothing and takes no time, so Create completes it and the callers need no
    /// stock for it.
    /// </summary>
    private void CreateEnergy()
    {
        var energy = controller.GetTemplate("ENERGY")!;
        energy.build_duration[0] = 0;
        energy.build_cost_1[0] = 0;
        energy.build_resource_1[0] = "none";
        energy.build_cost_2[0] = 0;
        energy.build_resource_2[0] = "none";
        energy.resource_produced[0] = "lives";
        energy.resource_production[0] = 30;
        energy.resource_storage[0] = 60;
        True(controller.Create(Id, energy.id));
    }

    /// <summary>Collects, and adds the same amount to the warehouse once more, so that the shared storage is full.</summary>
    private void ProducesEnergy(int amount, int at)
    {
        controller.UpdateTime(at);
        var produced = controller.ProduceCombinedResources(Id);
        var collected = controller.CollectResources(Id);
        resources.Store("lives", collected);
        Equal((amount, amount), (produced, collected));
        Stores(Id, 0);
    }

    /// <summary>
    /// One unit takes 1800 seconds. At 2700 one is made and the 900 seconds left over are kept, so
    /// that 900 more complete the second at 3600.
    /// </summary>
    public void testProductionPrecision()
    {
        Makes(tavern, "gold", perHour: 2, storage: 10);
        CreateAndFinish(tavern);
        controller.UpdateTime(2700);
        Equal(1, controller.ProduceResources(Id));
        controller.UpdateTime(3600);
        Equal(1, controller.ProduceResources(Id));
    }

    public void testProduceWhileCreating()
    {
        TavernStep(0, seconds: 60, wood: 0, gold: 0);
        Makes(tavern, "gold", perHour: 60, storage: 60);
        True(controller.Create(Id, "TAVERN"));
        Builds(Id, level: -1);
        controller.UpdateTime(30);
        Equal(0, controller.ProduceResources(Id));

        resources.Set("gems", controller.CalculateFinishPremiumCost(Id, 0));
        True(controller.FinishBuildInstantly(Id));
        Stands(Id, level: 0);
        Equal(0, controller.ProduceResources(Id));
        Stores(Id, 0);

        // Production starts with the finish at 30, not with the creation, so 1800 seconds at 60 an
        // hour make 30.
        controller.UpdateTime(1830);
        Equal(30, controller.ProduceResources(Id));
        Stores(Id, 30);
    }

    public void testProductionWithCorruptedBuilding()
    {
        TavernStep(0, seconds: 60, wood: 0, gold: 0);
        Makes(tavern, "gold", perHour: 60, storage: 60);
        True(controller.Create(Id, "TAVERN"));
        Builds(Id, level: -1);
        // Clears the flag by hand while the level is still -1. An hour would make 60, but the
        // level alone must prevent it.
        controller.GetData(Id)!.bIsBuilding = 0;
        controller.UpdateTime(3600);
        Equal(0, controller.ProduceResources(Id));
    }

    /// <summary>
    /// Capacity follows the finished level: 0 during creation, and still 60 while the upgrade to
    /// 120 is going on.
    /// </summary>
    public void testCapacity()
    {
        StoreStep(0, gold: 60);
        True(controller.Create(Id, "TAVERN"));
        Builds(Id, level: -1);
        Equal(0, controller.CalculateMaxCapacity("gold"));

        controller.UpdateTime(60);
        True(controller.FinishBuild(Id));
        Stands(Id, level: 0);
        Equal(60, controller.CalculateMaxCapacity("gold"));

        StoreStep(1, gold: 120);
        True(controller.Build(Id, 1));
        Builds(Id, level: 0);
        Equal(60, controller.CalculateMaxCapacity("gold"));

        controller.UpdateTime(120);
        True(controller.FinishBuild(Id));
        Stands(Id, level: 1);
        Equal(120, controller.CalculateMaxCapacity("gold"));
    }

    /// <summary>Makes a level of the tavern free, and gives it a storage for gold.</summary>
    private void StoreStep(int step, int gold)
    {
        TavernStep(step, seconds: 60, wood: 0, gold: 0);
        tavern.resource_produced[step] = "gold";
        tavern.resource_production[step] = 0;
        tavern.resource_storage[step] = gold;
    }

    public void testRemoveResources()
    {
        TavernStep(0, seconds: 60, wood: 0, gold: 0);
        Makes(tavern, "gold", perHour: 100, storage: 100);
        Set("gold 0");
        True(controller.Create(Id, "TAVERN"));
        Builds(Id, level: -1);
        controller.UpdateTime(60);
        True(controller.FinishBuild(Id));
        Stands(Id, level: 0);
        Stores(Id, 0);

        controller.UpdateTime(3660);
        Equal(100, controller.ProduceResources(Id));
        Stores(Id, 100);
        Equal(40, controller.RemoveResources(Id, 40));
        Stores(Id, 60);
        // Only the 60 left can be removed, and the return value is what was taken, not what was
        // asked for.
        Equal(60, controller.RemoveResources(Id, 100));
        Stores(Id, 0);
    }
}
