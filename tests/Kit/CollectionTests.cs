using Torvane.Collections.Trees.BinaryTree;
using Torvane.Kernel.Collections;

namespace Pax.Tests.Kit;

public class CollectionTests
{
    [Fact]
    public void A_priority_queue_returns_its_elements_in_the_order_of_its_comparer()
    {
        var queue = new PriorityQueue<int>((a, b) => b - a).EnqueueArray([3, 1, 5, 1]);
        Assert.Equal("[5,3,1,1]", queue.ToString());
        Assert.Equal(5, queue.Clone().Dequeue());
        Assert.Equal([5, 3, 1, 1, 0], Enumerable.Range(0, 5).Select(_ => queue.Dequeue()));
    }

    [Fact]
    public void A_binary_tree_throws_when_a_duplicate_is_inserted_or_a_missing_element_is_removed()
    {
        var tree = new BinaryTree<int>();
        foreach (var number in new[] { 3, 1, 2 }) tree.Insert(number);
        tree.RemoveMin();
        Assert.Equal((2, 3, 2), (tree.FindMin(), tree.FindMax(), tree.NodeCount));
        Assert.Equal("Duplicated item 2", Assert.Throws<DuplicateItemException>(() => tree.Insert(2)).Message);
        Assert.Equal("Not found1", Assert.Throws<ItemNotFoundException>(() => tree.Remove(1)).Message);
        Assert.Equal(0, tree.Find(1));
    }
}
