namespace Pax.Tests.Kit;

public sealed class StatTests
{
    [Fact]
    public void A_value_is_its_own_what_was_trained_and_what_others_give()
    {
        var stat = new Stat { BaseValue = 10, TrainedValue = 4 };
        var half = new StatPercentageModifier(0.5f, eStatScope.BaseAndTrained);
        stat.Modifiers.AddModifier(half);
        stat.Set(this, 2);
        stat.Set(this, 3);
        Assert.Equal(24, stat.TotalValue);
        Assert.Equal("+50% +3", string.Join(' ', stat.Modifiers.Modifiers));
        stat.Modifiers.RemoveModifier(half);
        stat.Modifiers.RemoveModifier(half);
        Assert.Equal(17, stat.TotalValue);
    }
}
