namespace Pax.Tests.Core;

public sealed class StatTests
{
    [Fact]
    public void A_timed_modifier_of_a_stat_ends_after_its_time()
    {
        var stat = new Stat();
        stat.Modifiers.AddTimedModifier(new StatFlatModifier(5), 3);
        stat.Tick(1);
        Assert.Equal(5, stat.TotalValue);
        stat.Tick(2.5f);
        Assert.Equal(0, stat.TotalValue);
    }
}
