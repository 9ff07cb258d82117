namespace Pax.Tests.Core;

public sealed class StatTests
{
    [Fact]
    public void What_is_given_for_a_while_ends_by_itself()
    {
        var stat = new Stat();
        stat.Modifiers.AddTimedModifier(new StatFlatModifier(5), 3);
        stat.Tick(1);
        Assert.Equal(5, stat.TotalValue);
        stat.Tick(2.5f);
        Assert.Equal(0, stat.TotalValue);
    }
}
