/*
 * Tests creating, upgrading and finishing buildings with regular resources and a clock set by
 * UpdateTime. A test first sets up the steps and the stock, then starts work with Create or Build
 * and ends it with a finishing call once the time has come. In between it checks the stock, the
 * level and whether work is still going on. A building under its first construction has level -1,
 * and an upgrade keeps the old level until it is finished.
 */
namespace torvane.buildings.test;

public sealed partial class UnitTests
{
    /// <summary>
    /// The stock covers the cost, so it is the id that gets the building refused, and a refusal
    /// must take nothing.
    /// </summary>
    public void testCreateBuildingInvalidId()
    {
        TavernStep(0, seconds: 0, wood: 100, gold: 10);
        Set("wood 150, gold 15");
        False(controller.Create("01", "TAVERN"));
        Holds("wood 150, gold 15");
    }

    /// <summary>
    /// The 150 wood and 15 gold left would pay for a second tavern, so the repeated call shows that
    /// a refused one is not charged.
    /// </summary>
    public void testCreateBuildingUsedId()
    {
        TavernStep(0, seconds: 0, wood: 100, gold: 10);
        Set("wood 250, gold 25");
        True(controller.Create("building_01", "TAVERN"));
        Holds("wood 150, gold 15");
        False(controller.Create("building_01", "TAVERN"));
        Holds("wood 150, gold 15");
    }

    /// <summary>
    /// A step of zero seconds is completed inside Create, so the level is 0 without a call to
    /// FinishBuild.
    /// </summary>
    public void testCreateBuildingWithNoTime()
    {
        TavernStep(0, seconds: 0, wood: 100, gold: 10);
        Set("wood 150, gold 15");
        True(controller.Create("building_01", "TAVERN"));
        Stands("building_01", level: 0);
        Holds("wood 50, gold 5");
    }

    /// <summary>
    /// FinishBuild succeeds just once, when the 60 seconds are over: at 0 and 30 it is too early,
    /// and at 90 nothing is left to finish. UpdateTime takes the absolute time, so 30 leaves 60 -
    /// 30 = 30 seconds.
    /// </summary>
    public void testCreateBuildingWithTime()
    {
        TavernStep(0, seconds: 60, wood: 100, gold: 10);
        Set("wood 150, gold 15");
        True(controller.Create("building_01", "TAVERN"));
        Holds("wood 50, gold 5");
        Builds("building_01", level: -1);
        Equal(60, controller.CalculateBuildRemainingTime("building_01", 0));

        False(controller.FinishBuild("building_01"));
        Builds("building_01", level: -1);
        Equal(60, controller.CalculateBuildRemainingTime("building_01", 0));

        controller.UpdateTime(30);
        False(controller.FinishBuild("building_01"));
        Builds("building_01", level: -1);
        Equal(30, controller.CalculateBuildRemainingTime("building_01", 0));

        controller.UpdateTime(60);
        True(controller.FinishBuild("building_01"));
        Stands("building_01", level: 0);
        Equal(0, controller.CalculateBuildRemainingTime("building_01", 0));

        controller.UpdateTime(90);
        False(controller.FinishBuild("building_01"));
        Stands("building_01", level: 0);
        Equal(0, controller.CalculateBuildRemainingTime("building_01", 0));
    }

    /// <summary>
    /// A step is paid for when it starts, and finishing takes nothing more. The upgrade starts at
    /// 60 and so ends at 60 + 60 = 120.
    /// </summary>
    public void testBuildingUpgradeLevel()
    {
        TavernStep(0, seconds: 60, wood: 100, gold: 10);
        TavernStep(1, seconds: 60, wood: 100, gold: 10);
        Set("wood 200, gold 20");
        True(controller.Create("TEST_TAVERN", "TAVERN"));
        Holds("wood 100, gold 10");
        Builds("TEST_TAVERN", level: -1);

        controller.UpdateTime(60);
        True(controller.FinishBuild("TEST_TAVERN"));
        Holds("wood 100, gold 10");
        Stands("TEST_TAVERN", level: 0);

        True(controller.Build("TEST_TAVERN", 1));
        Holds("wood 0, gold 0");
        Builds("TEST_TAVERN", level: 0);

        controller.UpdateTime(120);
        True(controller.FinishBuild("TEST_TAVERN"));
        Holds("wood 0, gold 0");
        Stands("TEST_TAVERN", level: 1);
    }

    /// <summary>
    /// Two taverns use up 200 of the 300 wood and 20 of the 30 gold, so the third could be paid for
    /// and is refused by the limit of 2.
    /// </summary>
    public void testCreateVarious()
    {
        TavernStep(0, seconds: 10, wood: 100, gold: 10, most: 2);
        Set("wood 300, gold 30");
        True(controller.Create("building_01", "TAVERN"));
        controller.UpdateTime(10);
        True(controller.FinishBuild("building_01"));
        True(controller.Create("building_02", "TAVERN"));
        controller.UpdateTime(20);
        True(controller.FinishBuild("building_02"));
        False(controller.Create("building_03", "TAVERN"));
    }

    public void testUpgradeBuilding()
    {
        TavernStep(0, seconds: 0, wood: 100, gold: 10);
        TavernStep(1, seconds: 10, wood: 200, gold: 20, most: 2);
        Set("wood 1000, gold 100");
        True(controller.Create("building_01", "TAVERN"));
        Stands("building_01", level: 0);
        True(controller.Build("building_01", 1));
        Builds("building_01", level: 0);
        controller.UpdateTime(10);
        True(controller.FinishBuild("building_01"));
        Stands("building_01", level: 1);
        False(controller.Build("building_01", 2));
    }

    /// <summary>
    /// Steps 0 and 1 take no time, so the first call for level 2 is the one that leaves work going
    /// on. The second is refused although 500 wood is left.
    /// </summary>
    public void testUpgradeBuildingStillBuilding()
    {
        TavernStep(0, seconds: 0, wood: 100, gold: 10);
        TavernStep(1, seconds: 0, wood: 200, gold: 20, most: 2);
        TavernStep(2, seconds: 10, wood: 200, gold: 20, most: 2);
        Set("wood 1000, gold 100");
        True(controller.Create("building_01", "TAVERN"));
        True(controller.Build("building_01", 1));
        True(controller.Build("building_01", 2));
        False(controller.Build("building_01", 2));
    }

    public void testCreation()
    {
        TavernStep(0, seconds: 10, wood: 100, gold: 50);
        resources.Set(tavern.build_resource_1[0], 500);
        resources.Set(tavern.build_resource_2[0], 100);
        Holds("wood 500, gold 100");
        True(controller.Create("Test_Building_Data_01", tavern.id));
        Holds("wood 400");
        Builds("Test_Building_Data_01", level: -1);
        Stores("Test_Building_Data_01", 0);
        controller.UpdateTime(10);
        True(controller.FinishBuild("Test_Building_Data_01"));
        Stands("Test_Building_Data_01", level: 0);
    }

    public void testCheckFinished()
    {
        tavern.max_per_main_building_level[0] = 99;
        tavern.build_duration[0] = 2;
        SetCostsOf(tavern);
        True(controller.Create("Test_Building_Data_02", "TAVERN"));
        controller.UpdateTime(5);
        True(controller.CheckBuildCompletion("Test_Building_Data_02"));
        controller.FinishBuildInstantly("Test_Building_Data_02");
        Stands("Test_Building_Data_02", level: 0);
        Stores("Test_Building_Data_02", 0);
        // Production counts from the finish at 5, not from 2, when the building time ran out.
        Equal(5, controller.GetData("Test_Building_Data_02")!.lastProductionTime);
    }

    public void testCheckUnfinished()
    {
        TavernStep(0, seconds: 10, wood: 100);
        Set("wood 200");
        True(controller.Create("Test_Building_Data_03", "TAVERN"));
        controller.UpdateTime(5);
        False(controller.CheckBuildCompletion("Test_Building_Data_03"));
        Builds("Test_Building_Data_03", level: -1);
        Stores("Test_Building_Data_03", 0);
    }

    public void testUpgrade()
    {
        TavernStep(0, seconds: 0, wood: 100);
        TavernStep(1, seconds: 10, wood: 100);
        Set("wood 9999");
        True(controller.Create("Test_Building_Data_04", "TAVERN"));
        True(controller.Build("Test_Building_Data_04", 1));
        // The upgrade was due at 10, so at 20 it is overdue, and finishing it instantly succeeds
        // without the test having set any gems.
        controller.UpdateTime(20);
        // CheckBuildCompletion reports that the time is over but leaves the building unfinished,
        // which is why the finishing call after it still returns true.
        True(controller.CheckBuildCompletion("Test_Building_Data_04"));
        True(controller.FinishBuildInstantly("Test_Building_Data_04"));
        Stands("Test_Building_Data_04", level: 1);
    }
}
