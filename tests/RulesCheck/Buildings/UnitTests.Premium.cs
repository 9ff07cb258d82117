/*
 * Tests building with premium currency, cancelling work and the experience given for finished
 * steps. The instant calls charge gems for both the time and the regular cost of a step, and leave
 * wood and gold alone even when there is enough of them. Tests that mix both ways pay wood and
 * gold through Create first, then gems. TwoTavernSteps sets the prices that most of the later
 * tests count with, and CreateAndFinishAt40 relies on it.
 */
namespace torvane.buildings.test;

public sealed partial class UnitTests
{
    public void testInstantBuilding()
    {
        TavernStep(0, seconds: 10, wood: 100, most: 999);
        Set("wood 99999, gems 500");
        True(controller.CreateInstantly(Id, "TAVERN"));
        // The price of 2 gems is 1 for the 100 wood and 1 for the 10 seconds: without building
        // time, the same creation costs 1 gem further down.
        Holds("gems 498");

        tavern.build_duration[1] = 10;
        Set("gems 500");
        True(controller.BuildInstantly(Id, 0));
        Holds("gems 498");

        tavern.build_duration[0] = 0;
        Set("gems 500");
        // Without building time Create completes the tavern, so there is nothing for
        // FinishBuildInstantly to finish and no gem is taken.
        True(controller.Create("Test_Building_Data_02", "TAVERN"));
        False(controller.FinishBuildInstantly("Test_Building_Data_02"));
        Holds("gems 500");
        True(controller.CreateInstantly("Test_Building_Data_03", "TAVERN"));
        Stands("Test_Building_Data_03", level: 0);
        Holds("gems 499");

        tavern.build_duration[1] = 0;
        // The stock is set to exactly the calculated price, so the build leaves 0 only if the
        // price shown and the price charged agree.
        resources.Set("gems", controller.CalculateBuildPremiumCost("Test_Building_Data_03", 1));
        True(controller.BuildInstantly("Test_Building_Data_03", 1));
        Holds("gems 0");
    }

    /// <summary>
    /// Cancelling gives back the full cost. A cancelled creation removes the building, which frees
    /// its id for the second half, while a cancelled upgrade falls back to the level that was
    /// standing.
    /// </summary>
    public void testCancelBuilding()
    {
        TavernStep(0, seconds: 10, wood: 100, gold: 50);
        Set("wood 100, gold 100");
        True(controller.Create(Id, "TAVERN"));
        Holds("wood 0, gold 50");
        Builds(Id, level: -1);
        True(controller.CancelBuild(Id));
        Holds("wood 100, gold 100");
        Equal(null, controller.GetData(Id));

        TavernStep(0, seconds: 0, wood: 100, gold: 50);
        TavernStep(1, seconds: 10, wood: 100, gold: 50);
        Set("wood 200, gold 150");
        True(controller.Create(Id, "TAVERN"));
        Holds("wood 100, gold 100");
        Stands(Id, level: 0);
        True(controller.Build(Id, 1));
        Holds("wood 0, gold 50");
        Builds(Id, level: 0);
        True(controller.CancelBuild(Id));
        Holds("wood 100, gold 100");
        Stands(Id, level: 0);
    }

    public void testInstantlyCreationOnlyPremium()
    {
        TwoTavernSteps();
        Set("wood 0, gold 0, gems 10");
        True(controller.CreateInstantly(Id, "TAVERN"));
        Stands(Id, level: 0);
        Holds("wood 0, gold 0, gems 0");
    }

    /// <summary>Sets up two levels that each cost 10 gems.</summary>
    private void TwoTavernSteps()
    {
        TavernStep(0, seconds: 40, wood: 100, gold: 1000);
        TavernStep(1, seconds: 40, wood: 100, gold: 1000);
    }

    public void testInstantlyCreationWithRegularResources()
    {
        TwoTavernSteps();
        Set("wood 100, gold 1000, gems 10");
        True(controller.CreateInstantly(Id, "TAVERN"));
        Stands(Id, level: 0);
        Holds("wood 100, gold 1000, gems 0");
    }

    /// <summary>
    /// Five gems are half the price. Wood and gold do not make up the rest, and the refusal leaves
    /// no building and takes nothing.
    /// </summary>
    public void testInstantlyCreationWithNoResources()
    {
        TwoTavernSteps();
        Set("wood 100, gold 1000, gems 5");
        False(controller.CreateInstantly(Id, "TAVERN"));
        Equal(null, controller.GetData(Id));
        Holds("wood 100, gold 1000, gems 5");
    }

    public void testInstantlyUpgradeWithOnlyPremium()
    {
        TwoTavernSteps();
        Set("wood 0, gold 0, gems 20");
        True(controller.CreateInstantly(Id, "TAVERN"));
        Stands(Id, level: 0);
        Holds("wood 0, gold 0, gems 10");
        True(controller.BuildInstantly(Id, 1));
        Stands(Id, level: 1);
        Holds("wood 0, gold 0, gems 0");
    }

    public void testInstantlyUpgradeWithRegularResources()
    {
        TwoTavernSteps();
        Set("wood 200, gold 2000, gems 20");
        True(controller.CreateInstantly(Id, "TAVERN"));
        Stands(Id, level: 0);
        Holds("wood 200, gold 2000, gems 10");
        True(controller.BuildInstantly(Id, 1));
        Stands(Id, level: 1);
        Holds("wood 200, gold 2000, gems 0");
    }

    /// <summary>
    /// After creation the wood and gold would still pay for an ordinary upgrade, yet without gems
    /// the instant one is refused.
    /// </summary>
    public void testInstantlyUpgradeWithNoResources()
    {
        TwoTavernSteps();
        Set("wood 200, gold 2000, gems 10");
        True(controller.CreateInstantly(Id, "TAVERN"));
        Stands(Id, level: 0);
        Holds("wood 200, gold 2000, gems 0");
        False(controller.BuildInstantly(Id, 1));
        Stands(Id, level: 0);
        Holds("wood 200, gold 2000, gems 0");
    }

    /// <summary>
    /// Creation is paid in wood and gold, which leaves the 10 gems for the upgrade.
    /// </summary>
    public void testMixedUpgradeWithNoResources()
    {
        TwoTavernSteps();
        Set("wood 100, gold 1000, gems 10");
        CreateAndFinishAt40();
        Holds("wood 0, gold 0, gems 10");
        True(controller.BuildInstantly(Id, 1));
        Stands(Id, level: 1);
        Holds("wood 0, gold 0, gems 0");
    }

    /// <summary>
    /// Needs TwoTavernSteps, a clock at 0 and exactly 10 gems, with at least 100 wood and 1000
    /// gold. The amounts are read before Create, so that the check works for larger stocks too.
    /// </summary>
    private void CreateAndFinishAt40()
    {
        var wood = resources.Get("wood");
        var gold = resources.Get("gold");
        True(controller.Create(Id, "TAVERN"));
        Builds(Id, level: -1);
        Holds($"wood {wood - 100}, gold {gold - 1000}, gems 10");
        controller.UpdateTime(40);
        True(controller.FinishBuild(Id));
        Stands(Id, level: 0);
    }

    public void testCancelUpgrade()
    {
        TwoTavernSteps();
        Set("wood 200, gold 2000, gems 10");
        CreateAndFinishAt40();
        Holds("wood 100, gold 1000, gems 10");
        True(controller.Build(Id, 1));
        Builds(Id, level: 0);
        Holds("wood 0, gold 0, gems 10");
        // Returns the 100 wood and 1000 gold of the upgrade, but not the cost of the creation,
        // which is finished.
        True(controller.CancelBuild(Id));
        Stands(Id, level: 0);
        Holds("wood 100, gold 1000, gems 10");
    }

    public void testXpReward()
    {
        TwoTavernSteps();
        tavern.experience_reward[0] = 10;
        tavern.experience_reward[1] = 20;
        Set("wood 200, gold 2000, gems 10");
        CreateAndFinishAt40();
        Equal(10, controller.lastOperation!.xp);
        Holds("wood 100, gold 1000, gems 10");

        True(controller.Build(Id, 1));
        Builds(Id, level: 0);
        Holds("wood 0, gold 0, gems 10");
        controller.UpdateTime(80);
        True(controller.FinishBuild(Id));
        // The reward is that of the step just finished, so it is 20 and not 10 + 20 = 30.
        Equal(20, controller.lastOperation!.xp);
        Stands(Id, level: 1);
        Holds("wood 0, gold 0, gems 10");
    }
}
