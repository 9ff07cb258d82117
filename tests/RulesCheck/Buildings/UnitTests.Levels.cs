/*
 * Tests raising buildings from level to level, with and without building time, up to the highest
 * level, and clearing the controller. CreateAtOnce and CreateStore each bring a building to level
 * 0 and check that, so the tests that call them begin with the upgrade. When the highest level is
 * passed, the call returns false and leaves its reason in lastOperation.
 */
namespace torvane.buildings.test;

public sealed partial class UnitTests
{
    public void testCreationWithNoTime() => testCreateBuildingWithNoTime();

    public void testBuildWithNoTime()
    {
        CreateAtOnce(upgradeSeconds: 0);
        True(controller.Build("building_01", 1));
        Stands("building_01", level: 1);
        Holds("wood 50, gold 5");
    }

    /// <summary>
    /// Leaves 150 wood and 15 gold, enough for one upgrade at 100 and 10, after which the callers
    /// expect 50 and 5.
    /// </summary>
    private void CreateAtOnce(int upgradeSeconds)
    {
        TavernStep(0, seconds: 0, wood: 100, gold: 10);
        TavernStep(1, upgradeSeconds, wood: 100, gold: 10);
        Set("wood 250, gold 25");
        True(controller.Create("building_01", "TAVERN"));
        Stands("building_01", level: 0);
        Holds("wood 150, gold 15");
    }

    public void testBuildWithMixedTime()
    {
        CreateAtOnce(upgradeSeconds: 10);
        True(controller.Build("building_01", 1));
        Builds("building_01", level: 0);
        Holds("wood 50, gold 5");
        controller.UpdateTime(10);
        True(controller.FinishBuild("building_01"));
        Stands("building_01", level: 1);
        Holds("wood 50, gold 5");
    }

    public void testSimpleBuild()
    {
        Set("wood 1000");
        var main = controller.GetTemplate("MAIN_BUILDING")!;
        main.build_cost_1 = [0, 0, 0, 0, 0, 0];
        main.build_duration = [10, 20, 30, 40, 50, 60];
        // The ends are running sums of the durations from index 1: 20, 20 + 30 = 50, 50 + 40 = 90,
        // and so on to 200. Entry 0 plays no part, as the first call builds level 1.
        foreach (var (level, end) in new[] { (1, 20), (2, 50), (3, 90), (4, 140), (5, 200) })
        {
            True(controller.Build("MAIN_BUILDING", level));
            controller.UpdateTime(end);
            True(controller.FinishBuild("MAIN_BUILDING"));
        }
        True(controller.Create("ID1", "SIMPLE_BUILDING"));
    }

    public void testMaxUpgradeWithBuild()
    {
        CreateStore();
        True(controller.BuildInstantly(Id, 1));
        Stands(Id, level: 1);
        True(controller.BuildInstantly(Id, 2));
        Stands(Id, level: 2);
        False(controller.BuildInstantly(Id, 3));
        Equal(ErrorCodes.BuildingsMaxLevelReached, controller.lastOperation!.errorCode);
        Stands(Id, level: 2);
    }

    /// <summary>
    /// Steps 0 to 2 are set up, so level 2 is the highest. They need no wood or gold, and the gems
    /// pay for the 60 seconds of each.
    /// </summary>
    private void CreateStore()
    {
        for (var step = 0; step < 3; step++) StoreStep(step, gold: 60);
        Set("gems 100");
        True(controller.Create(Id, "TAVERN"));
        Builds(Id, level: -1);
        True(controller.FinishBuildInstantly(Id));
        Stands(Id, level: 0);
    }

    public void testMaxUpgradeWithFinish()
    {
        CreateStore();
        for (var level = 1; level <= 2; level++)
        {
            True(controller.Build(Id, level));
            Builds(Id, level - 1);
            True(controller.FinishBuildInstantly(Id));
            Stands(Id, level);
        }
        False(controller.Build(Id, 3));
        Equal(ErrorCodes.BuildingsMaxLevelReached, controller.lastOperation!.errorCode);
        Stands(Id, level: 2);
    }

    /// <summary>
    /// Clear drops the templates as well as the buildings, even one still being built.
    /// </summary>
    public void testClear()
    {
        StoreStep(0, gold: 60);
        Set("gems 100");
        True(controller.Create(Id, "TAVERN"));
        Builds(Id, level: -1);
        controller.Clear();
        Equal(null, controller.GetTemplate("TAVERN"));
        Equal(null, controller.GetData(Id));
    }
}
