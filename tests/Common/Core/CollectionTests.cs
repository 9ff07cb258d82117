using Torvane.Core.Game.Utils;

namespace Pax.Tests.Core;

public class CollectionTests
{
    [Fact]
    public void An_element_can_be_removed_from_the_middle_of_a_queue()
    {
        var queue = new LinkedQueue<string>();
        foreach (var name in new[] { "A", "B", "C" }) queue.Enqueue(name);
        Assert.True(queue.Remove("B"));
        Assert.False(queue.Remove("B"));
        Assert.Equal(("A", "C", 0), (queue.Dequeue(), queue.Dequeue(), queue.Count));
    }
}
