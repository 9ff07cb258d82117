/*
 * Tests buildings whose steps need a worker, here a builder counted as a resource in the
 * warehouse. Create and Build take the builder when work starts and finishing gives it back, while
 * the instant calls neither need nor occupy one. Passing false as the last argument waives the
 * cost in resources or gems, but Create and Build still take the builder and the time. WorkerSteps
 * comes first in each test, directly or through CreateFree, and the amounts checked rest on its
 * prices.
 */
namespace torvane.buildings.test;

public sealed partial class UnitTests
{
    /// <summary>Sets up two levels that need a builder and cost 2 and 4 gems.</summary>
    private void WorkerSteps(int most = 1)
    {
        // Ten seconds cost 1 gem and 100 wood another, so step 0 comes to 2, and step 1, with
        // twice as much of both, to 4.
        TavernStep(0, seconds: 10, wood: 100, most: most);
        TavernStep(1, seconds: 20, wood: 200, most: most);
        tavern.worker_required = "builder";
    }

    public void testWorkerRequiredForCreate()
    {
        WorkerSteps();
        Set("wood 100, builder 1");
        True(controller.Create(Id, "TAVERN"));
        Holds("wood 0, builder 0");
        FinishesAt(10, "wood 0, builder 1");
    }

    /// <summary>
    /// The time is absolute, and the stock is checked after the finish because that is what returns
    /// the builder.
    /// </summary>
    private void FinishesAt(int time, string holds)
    {
        controller.UpdateTime(time);
        True(controller.FinishBuild(Id));
        Holds(holds);
    }

    /// <summary>
    /// The wood would be enough; the missing builder stops the creation, and the wood is not taken.
    /// </summary>
    public void testWorkerRequiredForCreateFail()
    {
        WorkerSteps();
        Set("wood 100, builder 0");
        False(controller.Create(Id, "TAVERN"));
        Holds("wood 100, builder 0");
    }

    public void testWorkerRequiredForCreateInstant()
    {
        WorkerSteps();
        Set("wood 100, builder 1, gems 2");
        True(controller.CreateInstantly(Id, "TAVERN"));
        Holds("wood 100, gems 0, builder 1");
    }

    public void testWorkerNotRequiredForCreateInstant()
    {
        WorkerSteps();
        Set("wood 100, builder 0, gems 2");
        True(controller.CreateInstantly(Id, "TAVERN"));
        Holds("wood 100, gems 0, builder 0");
    }

    public void testWorkerRequiredForBuild()
    {
        WorkerSteps();
        Set("wood 300, builder 1");
        True(controller.Create(Id, "TAVERN"));
        Holds("wood 200, builder 0");
        FinishesAt(10, "wood 200, builder 1");
        True(controller.Build(Id, 1));
        Holds("wood 0, builder 0");
        // The upgrade starts at 10 and takes 20 seconds, so it ends at 30.
        FinishesAt(30, "wood 0, builder 1");
    }

    public void testWorkerRequiredForBuildInstant()
    {
        WorkerSteps();
        Set("wood 300, gems 4, builder 1");
        True(controller.Create(Id, "TAVERN"));
        Holds("wood 200, gems 4, builder 0");
        FinishesAt(10, "wood 200, gems 4, builder 1");
        True(controller.BuildInstantly(Id, 1));
        Holds("wood 200, gems 0, builder 1");
    }

    public void testWorkerRequiredForFinishInstant()
    {
        WorkerSteps();
        Set("wood 300, gems 1, builder 1");
        True(controller.Create(Id, "TAVERN"));
        Holds("wood 200, gems 1, builder 0");
        FinishesAt(10, "wood 200, gems 1, builder 1");
        True(controller.Build(Id, 1));
        Holds("wood 0, gems 1, builder 0");
        // Half of the 20 seconds started at 10 is over, and the other 10 cost 1 gem. The wood was
        // paid by Build and is not charged again.
        controller.UpdateTime(20);
        True(controller.FinishBuildInstantly(Id));
        Holds("wood 0, gems 0, builder 1");
    }

    public void testFreeCreate()
    {
        WorkerSteps();
        Set("wood 300, builder 1");
        True(controller.Create(Id, "TAVERN", false));
        Holds("wood 300, builder 0");
        FinishesAt(10, "wood 300, builder 1");
    }

    public void testFreeCreateInstantly() => CreateFree();

    /// <summary>
    /// Leaves a tavern at level 0, the clock not moved and the whole stock untouched, which the
    /// callers count on.
    /// </summary>
    private void CreateFree()
    {
        WorkerSteps();
        Set("wood 300, gems 2, builder 1");
        True(controller.CreateInstantly(Id, "TAVERN", false));
        Holds("wood 300, gems 2, builder 1");
    }

    public void testFreeBuild()
    {
        CreateFree();
        True(controller.Build(Id, 1, false));
        Holds("wood 300, gems 2, builder 0");
        FinishesAt(20, "wood 300, gems 2, builder 1");
    }

    public void testFreeBuildInstantly()
    {
        CreateFree();
        True(controller.BuildInstantly(Id, 1, false));
        Holds("wood 300, gems 2, builder 1");
    }

    /// <summary>
    /// The upgrade itself is paid for with 200 wood. False applies to the finish alone, whose
    /// remaining 10 seconds would otherwise cost 1 gem.
    /// </summary>
    public void testFreeFinishInstantly()
    {
        CreateFree();
        True(controller.Build(Id, 1));
        Holds("wood 100, gems 2, builder 0");
        controller.UpdateTime(10);
        True(controller.FinishBuildInstantly(Id, false));
        Holds("wood 100, gems 2, builder 1");
    }

    public void testCreateInstantlyWhileCreating()
    {
        WorkerSteps(most: 2);
        Set("wood 300, gems 2, builder 1");
        True(controller.Create(Id, "TAVERN"));
        Holds("builder 0");
        // The one builder is busy with the first tavern, so the count must stay 0: an instant
        // creation hands back no builder, as it took none.
        True(controller.CreateInstantly("Test_Building_02", "TAVERN"));
        Holds("builder 0");
        Stands("Test_Building_02", level: 0);
    }

    /// <summary>
    /// The builder goes from the first tavern to the second at 10 and back at 20. It is still busy
    /// when the second is upgraded for gems, and must stay so, as that call does not end the work
    /// on the first. The two creations and the ordinary upgrade use up all 400 wood.
    /// </summary>
    public void testBuildInstantlyWhileBuilding()
    {
        WorkerSteps(most: 2);
        tavern.build_duration[1] = 10;
        Set("wood 400, gems 4, builder 1");
        True(controller.Create(Id, "TAVERN"));
        Holds("builder 0");
        FinishesAt(10, "builder 1");

        True(controller.Create("Test_Building_02", "TAVERN"));
        Holds("builder 0");
        Builds("Test_Building_02", level: -1);
        controller.UpdateTime(20);
        True(controller.FinishBuild("Test_Building_02"));
        Holds("builder 1");
        Stands("Test_Building_02", level: 0);

        True(controller.Build(Id, 1));
        Holds("builder 0");
        Builds(Id, level: 0);
        True(controller.BuildInstantly("Test_Building_02", 1));
        Holds("builder 0");
        Stands("Test_Building_02", level: 1);
    }
}
