using Torvane.Collections.Trees.BinaryTree;
using Torvane.Core.Game.Utils;
using Torvane.Kernel.Collections;

namespace Pax.Tests.Kit;

public class ExpirablePartialUniqueListTests
{
    private sealed class TestClock : ITimeProvider { public int Time { get; set; } = 1000; }

    [Fact]
    public void An_element_of_an_ExpirablePartialUniqueList_expires_after_its_time_unless_it_is_updated_again()
    {
        var clock = new TestClock();
        var list = new ExpirablePartialUniqueList<string>(clock, 60) { "a" };

        clock.Time = 1059;
        Assert.Equal((1, false), (list.CalculateTimeToExpire("a"), list.IsExpired("a")));
        clock.Time = 1060;
        Assert.True(list.IsExpired("a"));
        list.SetAsUpdated("a");
        Assert.Equal(60, list.CalculateTimeToExpire("a"));
    }

    [Fact]
    public void An_ExpirablePartialUniqueList_refuses_duplicates_and_marks_new_elements_as_partial()
    {
        var list = new ExpirablePartialUniqueList<string>(new TestClock(), 60) { "a", "b" };
        list.SetAsComplete("a");

        var duplicate = Assert.Throws<DuplicateItemException>(() => list[1] = "a");
        Assert.Equal("Element a is already present in list.", duplicate.Message);
        Assert.Throws<DuplicateItemException>(() => list.Insert(0, "b"));
        Assert.Throws<ArgumentOutOfRangeException>(() => list.Insert(9, "z"));
        Assert.Equal(["a", "b"], list);
        Assert.True(list.IsComplete("a"));

        list[0] = "a";
        Assert.True(list.IsPartial("a"));
        list[0] = "c";
        Assert.False(list.Remove("a"));
        Assert.Throws<ItemNotFoundException>(() => list.IsExpired("a"));
        list.Add("z");
        Assert.Equal(["c", "b", "z"], list);
    }
}
